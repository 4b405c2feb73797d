/*
 * Draws the decoration of the Kestani 29 sign-in page: drifting dust behind it and an ornamental
 * divider. Both are hidden from screen readers.
 */
import type { CSSProperties } from 'react'
import '../../accounts/signin/SignInScenery.css'
import './KestaniSignInScenery.css'

/**
 * The styles are computed once from the index, not at random, so the dust looks the same on each
 * render.
 */
const MOTES = Array.from({ length: 16 }, (_, i): CSSProperties & Record<'--peak', number> => {
  // Spreads neighbouring motes apart. For i = 1, n is 37: left 6.7%, duration 12 + 2 = 14s, peak
  // 0.3 + 0.08 = 0.38. The negative delay starts each mote partway through its animation.
  const n = (137 * i) % 100
  return {
    left: `${(6.7 * i) % 100}%`,
    animationDelay: `${-((0.71 * i) % 14)}s`,
    animationDuration: `${12 + (n % 7)}s`,
    '--peak': 0.3 + 0.08 * (n % 4),
  }
})

/** Background of the Kestani 29 sign-in page: a swaying lamp with dust in its light. */
export const KestaniSignInScenery = () => (
  <div className="signin-scenery" aria-hidden="true">
    <div className="k29-si-spotlight" />
    {MOTES.map((style, index) => (
      <i key={index} className="signin-mote" style={style} />
    ))}
  </div>
)

/** Right half of the divider. The left half is a mirrored copy. */
const ORNAMENT_HALF = (
  <>
    <path
      d="M130 14c12-9 22-9 33 0s22 9 33 0 20-8 31 0"
      fill="none"
      stroke="currentColor"
      strokeWidth=".9"
      strokeLinecap="round"
    />
    <circle cx="146.500" cy="3.500" r="1" />
    <circle cx="163" cy="19" r="1" />
    <circle cx="179.500" cy="24.500" r="1" />
    <circle cx="212" cy="3.500" r="1" />
    <circle cx="230" cy="14" r="2.200" />
    <circle cx="230" cy="14" r="1" fill="var(--ground)" />
    <path d="M233 14c1-3 3-4 6-4 0 3-2 6-6 4Z" />
  </>
)

/**
 * The mirrored copy maps x to 240 - x, so the dot at 230 also appears at 10, and the diamond at
 * 120 stays in the centre.
 */
export const KestaniSignInFlourish = () => (
  <svg className="k29-si-flourish" viewBox="0 0 240 28" fill="currentColor" aria-hidden="true">
    <path d="m120 4 10 10-10 10-10-10Z" />
    <path d="m120 9 5 5-5 5-5-5Z" fill="var(--ground)" />
    {ORNAMENT_HALF}
    <g transform="translate(240) scale(-1 1)">{ORNAMENT_HALF}</g>
  </svg>
)
