/*
 * Draws the round medallions for level progress, coins and rating as inline SVG. The gradients sit
 * in a separate SVG without size, and the drawings refer to them by id across the document, so
 * their fills depend on `HeroGradientDefs` being mounted. Each medallion is wrapped in
 * `HeroMedallion`, which sets up a square of 100 by 100 units with its centre at (50, 50).
 * Repeated parts such as notches and leaves are defined once at the top and rotated around that
 * centre.
 */
import type { ReactNode } from 'react'
import './HeroMedallions.css'

/** SVG gradients of the medallions. Must be rendered once on each page that shows a medallion. */
export const HeroGradientDefs = () => (
  <svg className="hero-gradients" width="0" height="0" aria-hidden="true">
    <defs>
      <linearGradient id="pg-hero-gold" x1="0" y1="0" x2="0" y2="1">
        <stop offset="0" stopColor="#fff3c4" />
        <stop offset="0.5" stopColor="#e5bb55" />
        <stop offset="1" stopColor="#8a6418" />
      </linearGradient>
      {/* The gradient uses absolute coordinates. A gradient relative to the shape fails for a vertical line, which
          has no width. */}
      <linearGradient id="pg-hero-gold-h" gradientUnits="userSpaceOnUse" x1="8" y1="0" x2="92" y2="0">
        <stop offset="0" stopColor="#a8741f" />
        <stop offset="1" stopColor="#ffe9a8" />
      </linearGradient>
      <radialGradient id="pg-hero-coin" cx="0.34" cy="0.28" r="0.85">
        <stop offset="0" stopColor="#fff6cf" />
        <stop offset="0.36" stopColor="#f0cb68" />
        <stop offset="0.72" stopColor="#c9962f" />
        <stop offset="1" stopColor="#7a5210" />
      </radialGradient>
      <radialGradient id="pg-hero-crown" cx="0.5" cy="0" r="1.1">
        <stop offset="0" stopColor="#fff6cf" />
        <stop offset="0.5" stopColor="#eec25c" />
        <stop offset="1" stopColor="#9a6a18" />
      </radialGradient>
    </defs>
  </svg>
)

/**
 * Must match the id of the gradient in `HeroGradientDefs`.
 */
const GOLD = 'url(#pg-hero-gold)'

type HeroMedallionProps = { name: string; testId?: string; children: ReactNode }

/**
 * The image role makes the drawing a single picture with the given name, so screen readers do not
 * read the letters inside it separately.
 */
const HeroMedallion = ({ name, testId, children }: HeroMedallionProps) => (
  <svg className="hero-medallion" viewBox="0 0 100 100" role="img" aria-label={name} data-testid={testId}>
    {children}
  </svg>
)

/**
 * The track and the arc share this radius. With a stroke of 5 the ring covers 39.5 to 44.5,
 * between the inner disc of 35.5 and the outer one of 48. The gradient `pg-hero-gold-h` runs from
 * 8 to 92, which is 50 - 42 and 50 + 42, so it has to change together with the radius.
 */
const RADIUS = 42
/**
 * About 263.9. One dash of this length covers the whole ring, and the offset hides the part that
 * is not reached: a share of 0.25 gives an offset of about 197.9 and leaves about 66 visible. A
 * circle's outline starts at three o'clock, so the arc is turned by -90 degrees to begin at the
 * top.
 */
const CIRCUMFERENCE = 2 * Math.PI * RADIUS

/** Ring that shows the progress to the next level, around a label. */
export function HeroProgressRing({ label, progress, testId }: { label: string; progress: number; testId?: string }) {
  // Progress outside 0 to 1 is clamped, so 1.2 is drawn as a full ring and announced as 100
  // percent.
  const share = Math.min(1, Math.max(0, progress))
  return (
    <HeroMedallion name={`Progress ${Math.round(share * 100)} percent`} testId={testId}>
      <circle cx="50" cy="50" r="48" fill="#06140e" />
      <circle cx="50" cy="50" r="35.5" fill="#0d2a20" stroke="#f1d27a" strokeOpacity="0.18" strokeWidth="0.6" />
      <g fill="none" strokeWidth="5">
        <circle cx="50" cy="50" r={RADIUS} stroke="#f1d27a" strokeOpacity="0.16" />
        {/* The arc is hidden at zero, because its round line cap would still show a dot. */}
        {share > 0 && (
          <circle
            className="hero-ring-arc"
            cx="50"
            cy="50"
            r={RADIUS}
            stroke="url(#pg-hero-gold-h)"
            strokeLinecap="round"
            strokeDasharray={CIRCUMFERENCE}
            strokeDashoffset={CIRCUMFERENCE * (1 - share)}
            transform="rotate(-90 50 50)"
          />
        )}
      </g>
      <text x="50" y="51.5" className="hero-letters" fontSize={label.length > 2 ? 28 : 38} fill={GOLD}>
        {label}
      </text>
    </HeroMedallion>
  )
}

/**
 * Starts at 0 and leaves out 360, which would cover the first copy: a count of 36 gives 0, 10 and
 * so on up to 350. The angles are distinct, so they also serve as React keys.
 */
const evenAngles = (count: number) => Array.from({ length: count }, (_, index) => (360 / count) * index)

/**
 * Left half of the coin's ornament. The right half is the same path under `matrix(-1 0 0 1 100
 * 0)`, which turns x into 100 - x, so the start at 24 lands on 76.
 */
const ORNAMENT_PATH = 'M24 62C15 54 15 44 22 35M20 57C16 58 13 56 12.5 52M18.5 46C14.5 45 13 42 14 38'

/** Medallion for the coin balance: a gold coin with the letter "V". */
export const HeroCoinMedallion = ({ testId }: { testId?: string }) => (
  <HeroMedallion name="Velmora Coin" testId={testId}>
    <ellipse cx="50" cy="54" rx="46" ry="45" fill="#000" opacity="0.35" />
    <circle cx="50" cy="50" r="47" fill="#3a2606" />
    <circle cx="50" cy="50" r="45.5" fill={GOLD} />
    <circle cx="50" cy="50" r="43.5" fill="#4a3008" />
    <circle cx="50" cy="50" r="42.5" fill="url(#pg-hero-coin)" />
    <g stroke="#6a4710" strokeWidth="1">
      {evenAngles(36).map((angle) => (
        <path key={angle} d="M50 8.8V12" transform={`rotate(${angle} 50 50)`} />
      ))}
    </g>
    <g fill="none" stroke="#6a4710" strokeLinecap="round">
      <circle cx="50" cy="50" r="35.5" strokeWidth="0.9" />
      {['', 'matrix(-1 0 0 1 100 0)'].map((transform) => (
        <path key={transform} d={ORNAMENT_PATH} strokeWidth="1.7" transform={transform || undefined} />
      ))}
    </g>
    <text x="50" y="51.5" className="hero-letters" fontSize="46" fill="#7a4f0e" stroke="#fff3c4" strokeWidth="0.9">
      V
    </text>
    <g fill="none" stroke="#fff" strokeLinecap="round">
      <path d="M18 30A38 38 0 0 1 40 13.5" strokeWidth="2.4" opacity="0.75" />
      <path d="M14.5 38 15.5 35" strokeWidth="2" opacity="0.6" />
      <path d="M71 83A38 38 0 0 0 80 74" strokeWidth="1.4" opacity="0.4" />
    </g>
  </HeroMedallion>
)

/** Medallion for the rating: a crown among leaves. */
export const HeroRatingMedallion = ({ testId }: { testId?: string }) => (
  <HeroMedallion name="Rating" testId={testId}>
    <circle cx="50" cy="50" r="48" fill="#06140e" />
    {evenAngles(14).map((angle) => (
      <path
        key={angle}
        d="M50 15C43.5 11.5 44.5 6 50 3.5 55.5 6 56.5 11.5 50 15Z"
        fill={GOLD}
        transform={`rotate(${angle} 50 50)`}
      />
    ))}
    <circle cx="50" cy="50" r="32.5" fill="#0d3325" stroke={GOLD} strokeWidth="2.2" />
    <g fill="url(#pg-hero-crown)">
      <path d="M30 58 26.5 38 39 47 50 31 61 47 73.5 38 70 58Z" />
      <rect x="30" y="61" width="40" height="5" rx="1.6" />
      {[
        [26.5, 36],
        [50, 29],
        [73.5, 36],
      ].map(([x, y]) => (
        <circle key={x} cx={x} cy={y} r="3" fill="#fffaf0" />
      ))}
    </g>
  </HeroMedallion>
)
