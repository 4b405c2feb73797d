import type { ReactNode } from 'react'

export type GoldIconProps = {
  /** Width and height in pixels. */
  size?: number
  className?: string
  /** Accessible name. An empty string marks the icon as decorative. */
  title?: string
}

/**
 * Gold gradient that all icons share. Its coordinates refer to the icon. If they referred to each single shape,
 * browsers would not draw straight lines.
 */
const goldGradient = (
  <linearGradient id="goldGrad" gradientUnits="userSpaceOnUse" x1="12" y1="1" x2="12" y2="23">
    <stop offset="0" style={{ stopColor: 'var(--gold-2, #f1d27a)' }} />
    <stop offset="1" style={{ stopColor: 'var(--gold, #c9962f)' }} />
  </linearGradient>
)

export const GOLD = 'url(#goldGrad)'
/** Fill colours of the icons' shapes. */
export const FAINT_FILL = 'rgb(241 210 122 / 14%)'
export const SOFT_FILL = 'rgb(241 210 122 / 30%)'

type DrawingProps = GoldIconProps & { name: string; ownSize: number; children: ReactNode }

export function GoldIcon({ name, ownSize, size = ownSize, className, title = name, children }: DrawingProps) {
  return (
    <svg
      role="img"
      aria-label={title || undefined}
      aria-hidden={title ? undefined : true}
      className={className}
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={GOLD}
      strokeWidth={1.6}
      strokeLinecap="round"
      strokeLinejoin="round"
      focusable="false"
    >
      <defs>{goldGradient}</defs>
      {children}
    </svg>
  )
}
