import type { ReactNode } from 'react'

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

export function CrossIcon() {
  return (
    <CornerIcon>
      <path d="M6 6l12 12M18 6L6 18" />
    </CornerIcon>
  )
}
