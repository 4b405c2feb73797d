/** A small padlock in the colour of the surrounding text. */
export const STORE_LOCK_GLYPH = (
  <svg className="store-lock" viewBox="0 0 24 24" width="7" height="7" aria-hidden="true" focusable="false">
    <path
      fill="currentColor"
      fillRule="evenodd"
      d="M6 10V7.5a6 6 0 0 1 12 0V10h.5A2.5 2.5 0 0 1 21 12.5v7a2.5 2.5 0 0 1-2.5 2.5h-13A2.5 2.5 0 0 1 3 19.5v-7A2.5 2.5 0 0 1 5.5 10Zm3 0h6V7.5a3 3 0 0 0-6 0Z"
    />
  </svg>
)
