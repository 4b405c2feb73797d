/*
 * Draws the festival icons as inline SVG. One wrapper supplies the 44 by 44 canvas, and the icons
 * add shapes in its coordinates. The category icon takes its path from a table keyed by the
 * category type, so a new category without a path does not compile.
 */
import type { ReactNode } from 'react'
import type { FestivalEvent } from './festivalEvents'

/**
 * `aria-hidden` keeps the icon from screen readers, so text beside it has to carry the meaning. No
 * fill or stroke is set here; without styles SVG fills the shapes and draws no lines.
 */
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

/** SVG paths: a lamp, two cards, a laurel wreath, a flame. */
const CATEGORY_ICON_PATHS: Readonly<Record<FestivalEvent['category'], string>> = {
  festival: 'M22 5c4 5 5 7.5 5 10a5 5 0 0 1-10 0c0-2.5 1-5 5-10ZM6 23h32c-1 9-7 13-16 13S7 32 6 23ZM15 36l-2 4h18l-2-4',
  weekend: 'm9 13 13-4 8 24-13 4ZM26 10l10 3-6 21M18 19l4 2-1 4-4-2z',
  anniversary:
    'M18 36C8 33 5 24 9 12M26 36c10-3 13-12 9-24M9 12c4 2 4 5 1 8M7 21c5 0 6 3 5 6M35 12c-4 2-4 5-1 8M37 21c-5 0-6 3-5 6M22 13l2.5 5.5 6 .5-4.5 4 1.5 6-5.5-3.200L16.5 29l1.5-6-4.5-4 6-.500z',
  challenge:
    'M23 4c1 7 11 11 11 22a12 12 0 0 1-24 0c0-5 3-8 5-11 1 3 2 4 4 5 0-6 0-11 4-16ZM22 38c-4 0-6-3-6-6 0-4 4-5 6-9 2 4 6 5 6 9 0 3-2 6-6 6Z',
}

export const CategoryGlyph = ({ category }: Pick<FestivalEvent, 'category'>) => (
  <Glyph>
    <path d={CATEGORY_ICON_PATHS[category]} />
  </Glyph>
)
