/*
 * Paints a table from stacked ellipses, then three overlapping cards, then the portraits, so that
 * the seats cover the table's rim. One outer transform shrinks the whole scene and moves it down,
 * while x = 160 stays almost in the middle. Coordinates inside are therefore those before scaling.
 */
import { AiPortrait } from '../../../src/cardart/portraits/AiPortrait'
import { LaidCard } from './SingleCard'

/**
 * Centres of the portraits: each 64-unit `svg` starts 32 units further left and up, so Pavi's
 * covers x 12 to 76. The seat opposite the free one is on team A, both side seats are on team B.
 * Names serve as React keys and must differ.
 */
const SEATS = [
  { name: 'Quin', team: 'A', x: 160, y: 40 },
  { name: 'Pavi', team: 'B', x: 44, y: 106 },
  { name: 'Sabe', team: 'B', x: 276, y: 106 },
] as const

/** Three friends around a table; the free seat in front is the player's. */
export function PrivateTableArt() {
  return (
    <>
      <defs>
        <radialGradient id="lobby-table-felt" cx="50%" cy="38%" r="62%">
          <stop offset="0" stopColor="#1f8a5a" />
          <stop offset="0.6" stopColor="#0f5536" />
          <stop offset="1" stopColor="#06291a" />
        </radialGradient>
        <linearGradient id="lobby-table-rim" x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#8a5426" />
          <stop offset="0.5" stopColor="#5a3013" />
          <stop offset="1" stopColor="#2a1406" />
        </linearGradient>
      </defs>
      <g transform="translate(11 14) scale(0.93)">
        <ellipse cx={160} cy={126} rx={126} ry={74} opacity={0.4} />
        <ellipse cx={160} cy={116} rx={122} ry={72} fill="url(#lobby-table-rim)" stroke="#e3b85a" strokeWidth={1.6} />
        <ellipse cx={160} cy={114} rx={107} ry={60} fill="url(#lobby-table-felt)" stroke="#1c0c03" strokeWidth={2} />
        <ellipse cx={160} cy={114} rx={96} ry={51} fill="none" stroke="#f1d27a" strokeWidth={1} opacity={0.7} />
        <LaidCard rank="9" suit="H" width={32} x={124} y={112} turn={-24} />
        <LaidCard rank="A" suit="S" width={32} x={196} y={114} turn={20} />
        <LaidCard rank="J" suit="H" width={34} x={160} y={120} turn={-3} />
        {SEATS.map(({ name, team, x, y }) => (
          <g key={name}>
            <circle cx={x} cy={y + 3} r={34} opacity={0.4} />
            <svg x={x - 32} y={y - 32} width={64} height={64} aria-hidden="true">
              <AiPortrait name={name} team={team} />
            </svg>
          </g>
        ))}
      </g>
    </>
  )
}
