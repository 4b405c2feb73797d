/*
 * Draws the decoration of the sign-in page, from styles that are fixed when the module loads. The
 * scenery stacks candlelight, grain, optional cards and dust, and is hidden from screen readers.
 * Each card places its own copy of the SVG card back, whose gradients need ids of their own. The
 * flourish is a separate SVG divider that other components can place.
 */
import { type CSSProperties, useId } from 'react'
import { useMediaQuery } from '../../shell/hooks/useMediaQuery'
import './SignInScenery.css'

/** Only portrait pages have enough space for the floating cards. */
const HAS_ROOM_FOR_CARDS = '(orientation: portrait) and (min-height: 521px)'

/**
 * `top` and `left` are percentages, `width` is in pixels, `turn` in degrees and `delay` in
 * seconds. A negative delay starts the animation partway through, so the cards do not move in
 * step. `left` is also the React key, so two cards must not share a value.
 */
const SIGNIN_FLOATING_CARDS = [
  { top: 8, left: 4, width: 110, turn: -22, depth: 'far', delay: 0 },
  { top: 14, left: 92, width: 96, turn: 14, depth: 'mid', delay: -3 },
  { top: 60, left: 6, width: 130, turn: 8, depth: 'far', delay: -6 },
  { top: 70, left: 88, width: 104, turn: -16, depth: 'mid', delay: -9 },
  { top: 86, left: 70, width: 100, turn: 14, depth: 'mid', delay: -10 },
] as const

/**
 * `CSSProperties` does not accept custom properties, so this type adds keys that begin with two
 * hyphens.
 */
type StyleWithVariables = CSSProperties & Record<`--${string}`, string | number>

/**
 * The values are calculated rather than random, so the dust does not jump when the page renders
 * again. For i = 3, `spread` is 411 % 100 = 11, which gives left 21.9%, delay -2.49s, duration 11
 * + 4 = 15s and peak 0.32 + 3 * 0.08 = 0.56.
 */
const DUST_STYLES = Array.from({ length: 24 }, (_, i): StyleWithVariables => {
  // 137 and 100 have no common factor, so the 24 motes get 24 different values.
  const spread = (i * 137) % 100
  return {
    left: `${(i * 7.3) % 100}%`,
    animationDelay: `${-((i * 0.83) % 14)}s`,
    animationDuration: `${11 + (spread % 7)}s`,
    '--peak': 0.32 + (spread % 4) * 0.08,
  }
})

/** Background of the sign-in page: candlelight, drifting cards and gold dust. */
export function SignInScenery() {
  const hasCards = useMediaQuery(HAS_ROOM_FOR_CARDS)
  return (
    <div className="signin-scenery" aria-hidden="true">
      <div className="signin-candlelight" />
      <div className="signin-grain" />
      {hasCards &&
        SIGNIN_FLOATING_CARDS.map(({ top, left, width, turn, depth, delay }) => {
          // React adds "px" to the plain number in `width`, but writes custom properties as they
          // are, so `--turn` must contain its unit.
          const style: StyleWithVariables = {
            top: `${top}%`,
            left: `${left}%`,
            width,
            animationDelay: `${delay}s`,
            '--turn': `${turn}deg`,
          }
          return (
            <div key={left} className={`signin-floating-card ${depth}`} style={style}>
              <SignInCardBackArt />
            </div>
          )
        })}
      {DUST_STYLES.map((style, index) => (
        <i key={index} className="signin-mote" style={style} />
      ))}
    </div>
  )
}

function SignInCardBackArt() {
  // Several card backs are on the page at once, and a `url(#…)` reference needs an id that belongs
  // to one element. The punctuation in React's id is removed because the result is used inside
  // such references.
  const id = useId().replace(/[^a-z0-9]/gi, '')
  const faceGradientId = `signin-back-face-${id}`
  const goldGradientId = `signin-back-gold-${id}`
  // The leaf lies near the top left corner of the 100 by 140 box. The mirroring transforms below
  // move it to the other corners: the point (12, 24) becomes (88, 24), (12, 116) and (88, 116).
  const leafPath = 'M12 24c0-7 5-12 12-12-1 7-5 11-12 12z'
  return (
    <svg viewBox="0 0 100 140" data-card-back-theme="midnight-sapphire">
      <linearGradient id={faceGradientId} x2="0" y2="1">
        <stop stopColor="#1d3c77" />
        <stop offset=".5" stopColor="#11264f" />
        <stop offset="1" stopColor="#081530" />
      </linearGradient>
      <linearGradient id={goldGradientId} x2="1" y2="1">
        <stop stopColor="#fbe8ad" />
        <stop offset=".5" stopColor="#c9962f" />
        <stop offset="1" stopColor="#8a6418" />
      </linearGradient>
      <rect
        x="1"
        y="1"
        width="98"
        height="138"
        rx="8"
        fill={`url(#${faceGradientId})`}
        stroke={`url(#${goldGradientId})`}
        strokeWidth="2"
      />
      <g fill="none" stroke={`url(#${goldGradientId})`}>
        <rect x="7" y="7" width="86" height="126" rx="5" />
        <path d="M7 7l86 126M93 7L7 133M7 40l86 60M93 40L7 100" strokeWidth=".6" opacity=".3" />
        <circle cx="50" cy="70" r="25" fill="#0c1c3d" strokeWidth="1.4" />
        <circle cx="50" cy="70" r="21.5" strokeWidth=".6" />
        <circle cx="50" cy="70" r="18" strokeWidth=".9" />
      </g>
      <g fill={`url(#${goldGradientId})`}>
        <text x="50" y="73" textAnchor="middle" fontSize="19" fontWeight="700" fontFamily="Cinzel Decorative, serif">
          V
        </text>
        <text x="50" y="82" textAnchor="middle" fontSize="7" fontFamily="Cinzel, serif">
          304
        </text>
        {['', 'translate(100) scale(-1 1)', 'translate(0 140) scale(1 -1)', 'translate(100 140) scale(-1 -1)'].map(
          (corner) => (
            <g key={corner} transform={corner}>
              <path d={leafPath} />
              <circle cx="27" cy="27" r="1.4" />
            </g>
          ),
        )}
        <circle cx="50" cy="38" r="1.6" />
        <circle cx="50" cy="102" r="1.6" />
        <circle cx="18" cy="70" r="1.6" />
        <circle cx="82" cy="70" r="1.6" />
      </g>
    </svg>
  )
}

/** The left half of the divider, which is mirrored for the right half. */
const DIVIDER_HALF = (
  <>
    <path
      d="M130 14c10-8 20-8 30 0s20 8 30 0 20-7 36 0"
      fill="none"
      stroke="currentColor"
      strokeWidth=".9"
      strokeLinecap="round"
    />
    <circle cx="145" cy="5.5" r="1" />
    <circle cx="175" cy="22.5" r="1" />
    <circle cx="205" cy="6" r="1" />
    <circle cx="216" cy="19" r="1" />
    <circle cx="229" cy="14" r="2.6" fill="none" stroke="currentColor" strokeWidth=".9" />
    <path d="M232 14c2-3 5-4 8-3-1 3-4 5-8 3z" />
  </>
)

/**
 * The diamond in the middle reaches from x = 110 to x = 130. The half begins at its tip at 130,
 * and the mirrored copy maps x to 240 - x, so it begins at 110. Most shapes take the text colour
 * of the surrounding element.
 */
export function SignInFlourish({ className }: { className?: string }) {
  return (
    <svg className={className} viewBox="0 0 240 28" fill="currentColor" aria-hidden="true">
      <path d="M120 4l10 10-10 10-10-10z" />
      <path d="M120 9l5 5-5 5-5-5z" fill="#0a1812" />
      <g>{DIVIDER_HALF}</g>
      <g transform="translate(240) scale(-1 1)">{DIVIDER_HALF}</g>
    </svg>
  )
}
