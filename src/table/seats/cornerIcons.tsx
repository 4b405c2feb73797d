/*
 * Holds the line icons for the corner buttons. They share one wrapper that sets the grid, the
 * stroke and the accessibility attributes, and a shape overrides these only where it needs to.
 */
import type { ReactNode } from 'react'

/**
 * The strokes take the text colour of the surrounding element. The icon is hidden from screen
 * readers, so that element has to carry the name.
 */
function CornerIcon({ children }: { children: ReactNode }) {
  return (
    <svg
      className="corner-btn__icon"
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
      focusable="false"
    >
      {children}
    </svg>
  )
}

/**
 * The dashed circle forms 8 teeth: its circumference is about 54, and a dash with its gap takes
 * 6.754. The butt caps are needed because the inherited round caps would nearly close the gaps.
 */
export function GearIcon() {
  return (
    <CornerIcon>
      <circle cx={12} cy={12} r={6.6} />
      <circle cx={12} cy={12} r={2.4} />
      <circle cx={12} cy={12} r={8.6} strokeWidth={3} strokeLinecap="butt" strokeDasharray="3.2 3.554" />
    </CornerIcon>
  )
}

export function ChatIcon() {
  return (
    <CornerIcon>
      <path d="M4 5.5h16v11h-9l-4.5 3.8v-3.8H4z" />
      <path d="M8 9.3h8M8 12.7h5" />
    </CornerIcon>
  )
}

export function SmileIcon() {
  return (
    <CornerIcon>
      <circle cx={12} cy={12} r={9} />
      <path d="M7.8 14c1.9 3.4 6.5 3.4 8.4 0" />
      <path d="M9 9.2v.6M15 9.2v.6" strokeWidth={2.6} />
    </CornerIcon>
  )
}

/**
 * The body needs its own fill, because the wrapper sets none. Sound waves stand for on and a cross
 * for off.
 */
export function SpeakerIcon({ on }: { on: boolean }) {
  return (
    <CornerIcon>
      <path d="M3.5 9.2v5.6h3.7l5 4.2V5l-5 4.2z" fill="currentColor" />
      {on ? <path d="M15.8 9a4.2 4.2 0 0 1 0 6M18.4 6.4a8 8 0 0 1 0 11.2" /> : <path d="M16 9.5l5 5M21 9.5l-5 5" />}
    </CornerIcon>
  )
}

export function CrossIcon() {
  return (
    <CornerIcon>
      <path d="M6 6l12 12M18 6L6 18" />
    </CornerIcon>
  )
}
