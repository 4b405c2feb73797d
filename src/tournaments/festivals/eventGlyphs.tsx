import type { ReactNode } from 'react'

const Glyph = ({ children }: { children: ReactNode }) => (
  <svg viewBox="0 0 44 44" className="fev-glyph" aria-hidden="true">
    {children}
  </svg>
)

export const CalendarGlyph = () => (
  <Glyph>
    <path d="M7 12h30v25H7zM7 19h30M15 7v8M29 7v8" />
    <path d="m22 22.5 1.7 3.6 3.9.5-2.9 2.7.8 3.9-3.5-1.9-3.5 1.9.8-3.9-2.9-2.7 3.9-.500z" />
  </Glyph>
)

export const ClockGlyph = () => (
  <Glyph>
    <circle cx="22" cy="22" r="15.5" />
    <path d="M22 12v10l7 4.5" />
  </Glyph>
)

export const ArchiveGlyph = () => (
  <Glyph>
    <path d="M6 9h32v8H6zM9 17v18h26V17M17 23h10" />
  </Glyph>
)
