import { memo } from 'react'
import { overContainer } from '../overContainer'
import { feltStarPath } from './feltStarPath'

const LIGHT_GOLD = 'var(--pt-gold-2, #f1d27a)'
const MID_GOLD = 'var(--pt-gold, #c9962f)'
const DEEP_GOLD = 'var(--pt-gold-3, #8a6418)'
const METAL = 'url(#pfo-metal)'

const STAR = feltStarPath(120, 70, 14)

/* One leaf along the long edge and one tendril into the felt, each ending in a small curl. */
const FLOURISH =
  'M0 0 C8 -16 24 -28 41 -30 C49 -31 55 -30 56 -28 C57 -25 52 -23 49 -25 C51 -27 47 -28 42 -27 C28 -24 15 -14 0 0 Z ' +
  'M8 8 C24 9 40 17 53 31 C64 43 75 52 85 54 C89 55 91 53 89 51 C87 49 84 51 85 52 C82 48 88 45 92 50 C95 54 94 59 92 60 ' +
  'C78 62 64 52 51 38 C38 24 24 13 8 8 Z ' +
  'M30 13 C40 6 52 5 62 11 C53 10 43 13 36 18 Z M58 37 C57 26 63 17 73 14 C67 21 64 31 66 44 Z'

interface FeltOrnamentProps {
  className?: string
  letter?: string
  numeral?: string
}

/** The gold ornament on the table's felt, in the golds of the table's theme. */
export const FeltOrnament = memo(function FeltOrnament({
  className,
  letter = 'V',
  numeral = '304',
}: FeltOrnamentProps) {
  return (
    <svg
      className={className ? `pt-felt-ornament ${className}` : 'pt-felt-ornament'}
      viewBox="0 0 1000 600"
      preserveAspectRatio="xMidYMid meet"
      aria-hidden="true"
      focusable="false"
      style={overContainer}
    >
      <FeltOrnamentDefs />
      <circle cx={500} cy={300} r={220} fill="url(#pfo-halo)" />
      <g transform="translate(500 300)">
        <path d={STAR} fill={METAL} stroke="#000" strokeOpacity={0.55} strokeWidth={0.7} opacity={0.32} />
        <g fill="none" stroke={METAL}>
          <circle r={135} strokeWidth={1.2} opacity={0.42} />
          <circle r={148} strokeWidth={0.6} opacity={0.3} />
          <circle r={32} strokeWidth={0.9} opacity={0.55} />
        </g>
        <g
          opacity={0.18}
          fill={METAL}
          stroke="#000"
          strokeOpacity={0.55}
          paintOrder="stroke"
          fontFamily="Cinzel, Times, serif"
          fontWeight={900}
          textAnchor="middle"
          dominantBaseline="central"
        >
          <text y={-6} fontSize={118} strokeWidth={1.4}>
            {letter}
          </text>
          {/* A level line has no height to spread a gradient over, so the rule is a thin bar. */}
          <rect x={-58} y={49.3} width={116} height={1.4} stroke="none" opacity={0.85} />
          <text y={84} fontSize={40} strokeWidth={1}>
            {numeral}
          </text>
        </g>
      </g>
      <g fill="none" stroke={METAL}>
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
        <path d={FLOURISH} fill={METAL} stroke="#000" strokeOpacity={0.45} strokeWidth={0.6} opacity={0.62} />
        <circle cx={-4} cy={-4} r={3} fill={METAL} opacity={0.7} />
      </g>
    </defs>
  )
}
