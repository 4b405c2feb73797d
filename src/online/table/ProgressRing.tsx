import type { ReactNode } from 'react'
import './ProgressRing.css'

const RADIUS = 32
const CIRCUMFERENCE = 2 * Math.PI * RADIUS

interface ProgressRingProps {
  /** From 0 to 1, clockwise from the top. Null hides the arc. */
  progress: number | null
  /** SVG elements inside the ring, in a box of 72 × 72. */
  children: ReactNode
}

export function ProgressRing({ progress, children }: ProgressRingProps) {
  return (
    <svg className="progress-ring" viewBox="0 0 72 72" width="72" height="72" aria-hidden="true">
      <circle className="progress-ring-disc" cx="36" cy="36" r="35" />
      <circle className="progress-ring-track" cx="36" cy="36" r={RADIUS} />
      {progress !== null && (
        <circle
          className="progress-ring-arc"
          cx="36"
          cy="36"
          r={RADIUS}
          transform="rotate(-90 36 36)"
          strokeDasharray={CIRCUMFERENCE}
          strokeDashoffset={CIRCUMFERENCE * (1 - Math.min(1, Math.max(0, progress)))}
        />
      )}
      {children}
    </svg>
  )
}
