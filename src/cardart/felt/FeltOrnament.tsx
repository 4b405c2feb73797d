/*
 * Draws the table ornament as one SVG of 1000 by 600 units. `FeltOrnamentDefs` defines the
 * gradients and the corner leaf, and the main drawing refers to them by id. Letter and numeral are
 * drawn twice at the same place: in the mask, where they cut a gap into the star, and then in
 * faint gold inside that gap. Position and size must therefore change in both places together.
 */
import { memo } from 'react'
import { OVERLAY_STYLE } from '../overlayStyle'
import { FELT_WORDS, type FeltWord } from './feltLettering'
import { feltStarPath } from './feltStarPath'

/**
 * The value after the comma applies when the page does not define the custom property, so the
 * ornament is gold even without a theme.
 */
const LIGHT_GOLD = 'var(--pt-gold-2, #f1d27a)'
const MID_GOLD = 'var(--pt-gold, #c9962f)'
const DEEP_GOLD = 'var(--pt-gold-3, #8a6418)'
/**
 * The gradient is fitted to the bounding box of each shape, so a small circle and a large ellipse
 * both run through all its colours from top to bottom.
 */
const METAL_FILL = 'url(#pfo-metal)'

/**
 * Computed once, because the numbers are fixed. The long rays reach 120 units, which stays inside
 * the mask's square of 125 units to each side and the ring of radius 135.
 */
const STAR_PATH = feltStarPath(120, 70, 14)

/* One of the leaves around the ornament, with two blades on a common stem. */
const LEAF =
  'M0 0 C4 -16 20 -34 56 -28 C46 -22 38 -14 36 -5 C52 -6 66 4 72 18 C77 32 82 46 92 60 C70 60 50 50 38 34 ' +
  'C28 22 12 14 0 0 Z'
const LEAF_VEINS = 'M6 -1 C16 -14 30 -23 46 -25 M8 3 C26 6 44 14 58 30 C66 39 74 48 84 55 M36 -5 C34 0 32 4 28 6'

/**
 * A word drawn as an SVG path, with its vertical middle at `y`. A text element would appear only after the web font is
 * loaded.
 */
function FeltLettering({ text, y, size, edge }: { text: FeltWord; y: number; size: number; edge: number }) {
  // The transform scales everything in the path, so the edge is divided by `scale` to keep its
  // width in the drawing. Size 118 gives a scale of 0.118: edge 7 becomes about 59.3 in path units
  // and is painted 7 wide. With `y` = -6, the path moves to -6 + 302 × 0.118, about 29.6.
  const scale = size / 1000
  return (
    <path
      d={FELT_WORDS[text]}
      transform={`translate(0 ${y + 302 * scale}) scale(${scale})`}
      strokeWidth={edge / scale}
    />
  )
}

interface FeltOrnamentProps {
  /**
   * Added after the fixed class `pt-felt-ornament`, which stays in place.
   */
  className?: string
  letter?: FeltWord
  numeral?: FeltWord
}

/** The gold ornament in the middle of the table, in the colours of the table's theme. */
export const FeltOrnament = memo(function FeltOrnament({
  className,
  letter = 'V',
  numeral = '304',
}: FeltOrnamentProps) {
  // In the mask, white keeps the star and black hides it. The letter's edge is 7 wide there but
  // 1.4 in the gold copy. Half of an edge lies outside the outline, so a gap of 3.5 - 0.7 = 2.8
  // units separates letter and star. The corner leaf is drawn for the top left, and negative
  // scales mirror it into the other three corners.
  return (
    <svg
      className={className ? `pt-felt-ornament ${className}` : 'pt-felt-ornament'}
      viewBox="0 0 1000 600"
      preserveAspectRatio="xMidYMid meet"
      aria-hidden="true"
      focusable="false"
      style={OVERLAY_STYLE}
    >
      <FeltOrnamentDefs />
      <circle cx={500} cy={300} r={220} fill="url(#pfo-halo)" />
      <g transform="translate(500 300)">
        <mask id="pfo-letter" maskUnits="userSpaceOnUse" x={-125} y={-125} width={250} height={250}>
          <rect x={-125} y={-125} width={250} height={250} fill="#fff" />
          <g fill="#000" stroke="#000" strokeLinejoin="round">
            <FeltLettering text={letter} y={-6} size={118} edge={7} />
            <FeltLettering text={numeral} y={84} size={40} edge={5} />
          </g>
        </mask>
        <g mask="url(#pfo-letter)">
          <path d={STAR_PATH} fill={METAL_FILL} stroke="#000" strokeOpacity={0.55} strokeWidth={0.7} opacity={0.32} />
        </g>
        <g fill="none" stroke={METAL_FILL}>
          <circle r={135} strokeWidth={1.2} opacity={0.42} />
          <circle r={148} strokeWidth={0.6} opacity={0.3} />
          <circle r={32} strokeWidth={0.9} opacity={0.55} />
        </g>
        <g opacity={0.18} fill={METAL_FILL} stroke="#000" strokeOpacity={0.55} paintOrder="stroke">
          <FeltLettering text={letter} y={-6} size={118} edge={1.4} />
          {/* This rectangle replaces a line, because SVG gradients are not painted on shapes without height. */}
          <rect x={-58} y={49.3} width={116} height={1.4} stroke="none" opacity={0.85} />
          <FeltLettering text={numeral} y={84} size={40} edge={1} />
        </g>
      </g>
      <g fill="none" stroke={METAL_FILL}>
        <ellipse cx={500} cy={300} rx={474} ry={274} strokeWidth={1.4} strokeDasharray="6 7" opacity={0.55} />
        <ellipse cx={500} cy={300} rx={464} ry={264} strokeWidth={0.5} opacity={0.32} />
      </g>
      <use href="#pfo-corner" transform="translate(60 60)" />
      <use href="#pfo-corner" transform="translate(940 60) scale(-1 1)" />
      <use href="#pfo-corner" transform="translate(60 540) scale(1 -1)" />
      <use href="#pfo-corner" transform="translate(940 540) scale(-1 -1)" />
    </svg>
  )
})

/**
 * Nothing in here is visible by itself. The halo fades to zero opacity at its rim, so its circle
 * shows no edge. The leaf starts at its own origin, which lets each `use` element place and mirror
 * it around that point.
 */
function FeltOrnamentDefs() {
  return (
    <defs>
      <linearGradient id="pfo-metal" x1="0" y1="0" x2="0" y2="1">
        <stop offset="0%" stopColor={LIGHT_GOLD} stopOpacity={0.95} />
        <stop offset="32%" stopColor={MID_GOLD} stopOpacity={0.92} />
        <stop offset="68%" stopColor={MID_GOLD} stopOpacity={0.85} />
        <stop offset="100%" stopColor={DEEP_GOLD} stopOpacity={0.78} />
      </linearGradient>
      <radialGradient id="pfo-halo" cx="50%" cy="50%" r="50%">
        <stop offset="0%" stopColor={LIGHT_GOLD} stopOpacity={0.1} />
        <stop offset="55%" stopColor={LIGHT_GOLD} stopOpacity={0.04} />
        <stop offset="100%" stopColor={LIGHT_GOLD} stopOpacity={0} />
      </radialGradient>
      <g id="pfo-corner">
        <path d={LEAF} fill={METAL_FILL} stroke="#000" strokeOpacity={0.45} strokeWidth={0.6} opacity={0.62} />
        <path d={LEAF_VEINS} fill="none" stroke="#000" strokeOpacity={0.45} strokeWidth={1.1} strokeLinecap="round" />
        <circle cx={-4} cy={-4} r={3} fill={METAL_FILL} opacity={0.7} />
      </g>
    </defs>
  )
}
