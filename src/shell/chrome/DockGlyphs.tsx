/*
 * Provides the icons of the bottom dock as inline SVG. The dock link icons share one frame with a
 * 24-unit grid and rounded outlines, while the play icon is a solid shape on its own 28-unit grid.
 * They are drawn in `currentColor` and so follow the text colour around them. They are also hidden
 * from screen readers, so the surrounding link must carry the name.
 */
import type { ReactNode } from 'react'

function DockGlyph({ children }: { children: ReactNode }) {
  return (
    <svg
      aria-hidden="true"
      width="24"
      height="24"
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={1.6}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {children}
    </svg>
  )
}

/**
 * A fixed tint for the larger areas. Unlike the outlines, it does not follow the text colour.
 */
const FAINT = 'rgb(241 210 122 / 11%)'

export const DockDailyIcon = () => (
  <DockGlyph>
    <rect x="3.2" y="5.4" width="16" height="15.4" rx="2.6" fill={FAINT} />
    <path d="M3.2 10h16M7 13.8h5.6M7 17h8.4" />
    <path d="M17.6 8V2l4.2 2-4.2 2" fill="currentColor" strokeWidth={1.3} />
  </DockGlyph>
)

export const DockMissionsIcon = () => (
  <DockGlyph>
    <path d="m12 2.6 8 2.8v5.9c0 4.7-3 8.1-8 10.1-5-2-8-5.4-8-10.1V5.4Z" fill={FAINT} />
    <path d="m8.4 11.8 2.6 2.6 4.8-5" strokeWidth={1.8} />
  </DockGlyph>
)

/**
 * The small star in the last path turns off the outline that it would otherwise inherit from
 * DockGlyph.
 */
export const DockFriendsIcon = () => (
  <DockGlyph>
    <circle cx="8" cy="9.4" r="3.5" fill={FAINT} />
    <path d="M1.6 20.4c.3-3.7 2.7-5.8 6.4-5.8s6.1 2.1 6.4 5.8Z" fill={FAINT} />
    <circle cx="17.4" cy="11.2" r="2.7" fill={FAINT} />
    <path d="M16.8 16.2c3.2-.3 5.3 1.3 5.6 4.2h-4.6" />
    <path d="m13.2 2.2.8 1.7 1.7.8-1.7.8-.8 1.7-.8-1.7-1.7-.8 1.7-.8Z" fill="currentColor" stroke="none" />
  </DockGlyph>
)

export const DockProfileIcon = () => (
  <DockGlyph>
    <circle cx="12" cy="7.8" r="4.2" fill={FAINT} />
    <path d="M3.8 20.8c.4-4.6 3.5-7.2 8.2-7.2s7.8 2.6 8.2 7.2Z" fill={FAINT} />
    <path d="m7.4 17.4.7 1.6M16.6 17.4l-.7 1.6" />
  </DockGlyph>
)

export function PlayGlyph() {
  return (
    <svg aria-hidden="true" width="28" height="28" viewBox="0 0 28 28" fill="currentColor">
      <path d="M9.4 6.3a1.5 1.5 0 0 1 2.3-1.3l11.6 7.7a1.6 1.6 0 0 1 0 2.6L11.7 23a1.5 1.5 0 0 1-2.3-1.3Z" />
    </svg>
  )
}
