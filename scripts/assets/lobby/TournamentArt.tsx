/*
 * Builds the scene from back to front: two cards, a dark glow that sets them off from the trophy,
 * the wreath, and then the cup with its engraving and highlight. The wreath is calculated for the
 * left half only and drawn a second time as a mirror image. The order matters, because the cup's
 * body hides the inner ends of its handles.
 */
import { SuitGlyph } from '../../../src/cardart/faces/SuitGlyph'
import { LaidCard } from './SingleCard'

/**
 * The leaf's base is at the origin and its tip at (4, -22), so `rotate` swings it around its base.
 */
const LEAF = 'M0 0C7-4 9-13 4-22-4-16-6-7 0 0Z'

/** Position and rotation of the leaves in one half of the wreath. */
const WREATH = Array.from({ length: 8 }, (_, index) => {
  // Counted anticlockwise from the top, from 158 degrees down to 39: the first pair of leaves is
  // at about (-26, 65), the last at (-44, -54). The top stays open.
  const angle = ((158 - index * 17) * Math.PI) / 180
  // `turn` points roughly outwards from the wreath's centre. It also serves as the React key, so
  // the step of 18 must not become 0.
  return { x: -70 * Math.sin(angle), y: -70 * Math.cos(angle), turn: 205 + index * 18 }
})

/**
 * Contains no ids, so it can be drawn twice in one picture.
 */
const Branch = () => (
  <g>
    {WREATH.map(({ x, y, turn }) => (
      <g key={turn} transform={`translate(${x} ${y})`} stroke="#6d4a10" strokeWidth={0.6}>
        <path d={LEAF} transform={`rotate(${turn - 34})`} fill="#b9852a" />
        <path d={LEAF} transform={`rotate(${turn + 26})`} fill="#e9c266" />
      </g>
    ))}
  </g>
)

/** A trophy in front of a king and a queen. */
export function TournamentArt() {
  // The handles' path is stroked twice, 9 and then 6.4 wide, which leaves a dark edge of 1.3 on
  // both sides.
  return (
    <>
      <defs>
        <linearGradient id="lobby-cup" x1="0" y1="0" x2="1" y2="0">
          <stop offset="0" stopColor="#8f6014" />
          <stop offset="0.22" stopColor="#f7dc8c" />
          <stop offset="0.4" stopColor="#fff6d2" />
          <stop offset="0.62" stopColor="#dba63c" />
          <stop offset="1" stopColor="#7a4e0e" />
        </linearGradient>
        <radialGradient id="lobby-cup-shade">
          <stop offset="0.5" stopOpacity="0.6" />
          <stop offset="1" stopOpacity="0" />
        </radialGradient>
        <linearGradient id="lobby-cup-foot" x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#5a3515" />
          <stop offset="1" stopColor="#221005" />
        </linearGradient>
      </defs>
      <LaidCard rank="K" suit="S" width={86} x={88} y={96} turn={-15} />
      <LaidCard rank="Q" suit="H" width={86} x={232} y={96} turn={15} />
      <circle cx={160} cy={104} r={86} fill="url(#lobby-cup-shade)" />
      <g transform="translate(160 104)">
        <Branch />
        <g transform="scale(-1 1)">
          <Branch />
        </g>
      </g>
      <g stroke="#5a3a08" strokeWidth={1} strokeLinejoin="round">
        <path d="M125 50C96 46 92 84 134 96M195 50C224 46 228 84 186 96" fill="none" stroke="#5a3a08" strokeWidth={9} />
        <path
          d="M125 50C96 46 92 84 134 96M195 50C224 46 228 84 186 96"
          fill="none"
          stroke="#e9c266"
          strokeWidth={6.4}
        />
        <path d="M121 36H199C199 84 186 110 168 116V134H152V116C134 110 121 84 121 36Z" fill="url(#lobby-cup)" />
        <ellipse cx={160} cy={36} rx={39} ry={7} fill="#7a4e0e" />
        <ellipse cx={160} cy={36} rx={39} ry={7} fill="none" stroke="#fff0bd" strokeWidth={2} />
        <path d="M140 134H180L186 146H134Z" fill="url(#lobby-cup)" />
        <path d="M128 146H192V166H128Z" fill="url(#lobby-cup-foot)" />
        <rect x={143} y={150.5} width={34} height={11} rx={1.5} fill="#e9c266" />
      </g>
      {/* The spade engraved in the trophy. */}
      <g opacity={0.72} transform="translate(160 76) scale(0.4)">
        <SuitGlyph suit="S" fill="#8a5c12" />
      </g>
      <path d="M131 44C132 70 137 92 146 104" fill="none" stroke="#fffbe8" strokeWidth={3} strokeLinecap="round" />
    </>
  )
}
