/*
 * Draws the emblem of a rule chapter as an inline SVG. Small helpers build the shapes that recur,
 * `CHAPTER_ICONS` combines them into one drawing for each chapter id, and `RuleChapterIcon` puts
 * the chosen drawing into a group with a gold gradient outline. The drawings are created once when
 * the module loads and inherit line width and stroke from that group, so a shape without an
 * outline has to set `stroke="none"` itself.
 */
import { type ReactNode, useId } from 'react'
import type { RuleChapterId } from './ruleChapters'

/**
 * The card turns about its own centre, which is half of 14 × 20 away from its corner. `card(8, 13,
 * -22)` therefore rotates around (15, 23), and `x` and `y` still describe the unturned card.
 */
const card = (x: number, y: number, turn = 0) => (
  <rect x={x} y={y} width="14" height="20" rx="2.4" transform={`rotate(${turn} ${x + 7} ${y + 10})`} fill="#0d2a1f" />
)
/**
 * `x` is the middle of the text and `y` its baseline, not its top. Without `stroke="none"` the
 * group's gold outline would thicken the letters.
 */
const svgText = (text: string, x: number, y: number, size = 9) => (
  <text x={x} y={y} fontSize={size} textAnchor="middle" fontWeight="700" fill="currentColor" stroke="none">
    {text}
  </text>
)
/**
 * The path is drawn around the origin, so the scale applies first and does not shift the position.
 * `heartPath(28, 26, 0.9)` has its lower tip at y = 26 + 4 × 0.9 = 29.6.
 */
const heartPath = (x: number, y: number, scale = 1) => (
  <path
    transform={`translate(${x} ${y}) scale(${scale})`}
    d="M0 4C-5 0-3.600-3.600-1.800-3.600-.6-3.600 0-2.600 0-2.200c0-.4.6-1.400 1.800-1.400C3.600-3.600 5 0 0 4Z"
    fill="#e0604c"
    stroke="none"
  />
)
/**
 * The horizontal position is fixed, centred on 24. The middle point rises 2 above `y` and the base
 * lies 7 below, so `crown(4)` spans 2 to 11 and clears the card that starts at 15.
 */
const crown = (y: number) => <path d={`M17 ${y}l2 7h10l2-7-4 3-3-5-3 5Z`} fill="currentColor" stroke="none" />

/** Icons for the chapters of the rules, in a 48 × 48 view box. */
const CHAPTER_ICONS: Record<RuleChapterId, ReactNode> = {
  'how-to-play': (
    <>
      <ellipse cx="24" cy="24" rx="15" ry="10" fill="#0d2a1f" />
      <path d="M24 10v28M7 24h34" strokeDasharray="2 3" strokeWidth="1" />
      {[
        [24, 9],
        [24, 39],
        [6, 24],
        [42, 24],
      ].map(([x, y]) => (
        <circle key={`${x}${y}`} cx={x} cy={y} r="3.600" fill="currentColor" stroke="none" />
      ))}
    </>
  ),
  'deck-rank': (
    <>
      {card(8, 13, -22)}
      {card(13, 11, -10)}
      {card(20, 11, 6)}
      {svgText('J', 27, 21, 9)}
      {heartPath(28, 26, 0.9)}
    </>
  ),
  'card-points': (
    <>
      <circle cx="24" cy="22" r="13" fill="#0d2a1f" />
      <circle cx="24" cy="22" r="10" strokeWidth="1" />
      {svgText('30', 24, 26, 11)}
      <path d="M17 33l-3 9 6-2 4 3 4-3 6 2-3-9" />
    </>
  ),
  scoring: (
    <>
      <path d="M12 7h24v34H12Z" fill="#0d2a1f" />
      <path d="M17 14h14M17 20h14M17 26h8" strokeWidth="1.500" />
      <path d="m21 33 4 4 8-10" strokeWidth="2.600" />
    </>
  ),
  'first-ask': (
    <>
      <path d="M8 40V32h6v8M17 40V27h6v13M26 40V22h6v18M35 40V17h6v23" fill="#0d2a1f" />
      <path d="M7 7h18l4 5-4 5H7Z" fill="currentColor" stroke="none" />
      <text x="16" y="15.400" fontSize="9" textAnchor="middle" fontWeight="700" fill="#241703" stroke="none">
        60
      </text>
    </>
  ),
  'high-ask': (
    <>
      <path d="M6 24h24l6 7-6 7H6Z" fill="#0d2a1f" />
      {svgText('150', 19, 34.5, 10)}
      <path d="M38 26V8m-6 6 6-6 6 6" strokeWidth="2.600" />
    </>
  ),
  'bidding-trump': (
    <>
      {crown(4)}
      <rect x="14" y="15" width="20" height="28" rx="3" fill="#0d2a1f" />
      <path
        d="M24 21c-4 4-7 5.500-7 9a3.600 3.600 0 0 0 6 2.500L22 36h4l-1-3.500A3.600 3.600 0 0 0 31 30c0-3.500-3-5-7-9Z"
        fill="currentColor"
        stroke="none"
      />
    </>
  ),
  'closed-trump': (
    <>
      <rect x="9" y="6" width="22" height="32" rx="3" fill="#0d2a1f" />
      <path d="m13 10 14 24M27 10 13 34M20 7v30" strokeWidth="1" opacity=".7" />
      <path d="M27 31v-4a5 5 0 0 1 10 0v4" strokeWidth="2" />
      <rect x="24" y="30" width="16" height="12" rx="2" fill="currentColor" stroke="none" />
    </>
  ),
  'follow-suit': (
    <>
      {card(5, 14)}
      {card(29, 14)}
      {heartPath(12, 24, 1.1)}
      {heartPath(36, 24, 1.1)}
      <path d="M20.500 24h6m-2.500-3 3 3-3 3" strokeWidth="2" />
    </>
  ),
  'invalid-hands': (
    <>
      <path d="M24 12 37 34H11Z" fill="#0d2a1f" />
      <path d="M24 20v7M24 30.500v.5" strokeWidth="2.600" />
      <path d="M7 22A18 18 0 0 1 20 6m-5-1 5 1-2 5M41 26a18 18 0 0 1-13 16m5 1-5-1 2-5" />
    </>
  ),
  'match-scoring': (
    <>
      {crown(3)}
      <path d="M10 15h28v11c0 9-7 14-14 17-7-3-14-8-14-17Z" fill="#0d2a1f" />
      {svgText('10', 24, 31, 13)}
    </>
  ),
}

export function RuleChapterIcon({ chapter }: { chapter: RuleChapterId }) {
  // Several icons can be on the page at once, and `url(#…)` looks up ids in the whole document. An
  // id for each instance keeps an icon from depending on the gradient of another one, which may be
  // unmounted.
  const gold = `rule-gold-${useId()}`
  return (
    <svg className="rule-emblem" viewBox="0 0 48 48" aria-hidden="true">
      <defs>
        <linearGradient id={gold} x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#ffeeb8" />
          <stop offset=".5" stopColor="#dbac47" />
          <stop offset="1" stopColor="#a87722" />
        </linearGradient>
      </defs>
      <g fill="none" stroke={`url(#${gold})`} strokeWidth="1.800" strokeLinecap="round" strokeLinejoin="round">
        {CHAPTER_ICONS[chapter]}
      </g>
    </svg>
  )
}
