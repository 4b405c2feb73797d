import type { ComponentProps } from 'react'
import './CloseButton.css'

type CloseButtonProps = ComponentProps<'button'> & {
  'aria-label': string
  /** It stands at the end of a heading's line, which it does not make higher. */
  inRow?: boolean
}

/** Stands in the upper right corner of the box that it closes, unless the page's own sheet places it. */
export const CloseButton = ({ className, inRow, ...rest }: CloseButtonProps) => (
  <button
    type="button"
    {...rest}
    className={className ? `v-close ${className}` : 'v-close'}
    data-in-row={inRow || undefined}
  >
    <svg viewBox="0 0 24 24" aria-hidden="true">
      <path d="m6 6 12 12M18 6 6 18" />
    </svg>
  </button>
)
