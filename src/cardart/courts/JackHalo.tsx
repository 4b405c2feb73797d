/*
 * Paints a faint glow with rays and a large suit icon, meant to lie behind the jack.
 */
import type { SuitArt } from './courtArt'
import { SuitIcon } from './SuitIcon'

const RAYS = [0, 22.5, 45, 67.5, 90, 112.5, 135, 157.5]

export function JackHalo({ suit }: { suit: SuitArt }) {
  // The suit is enough for the id, because the gradient depends on nothing else.
  const id = `jh-halo-${suit.id}`
  // The group's opacity multiplies those inside it: the middle of the glow ends up at 0.22 × 0.35
  // = 0.077.
  return (
    <g opacity={0.22}>
      <defs>
        <radialGradient id={id} cx="50%" cy="50%" r="50%">
          <stop offset="0%" stopColor={suit.accent} stopOpacity={0.35} />
          <stop offset="60%" stopColor={suit.accent} stopOpacity={0.08} />
          <stop offset="100%" stopColor={suit.accent} stopOpacity={0} />
        </radialGradient>
      </defs>
      {RAYS.map((turn) => (
        <path key={turn} d="M50 75L47 28H53Z" fill={suit.accent} transform={`rotate(${turn} 50 75)`} />
      ))}
      <circle cx={50} cy={75} r={40} fill={`url(#${id})`} />
      <SuitIcon suit={suit} x={50} y={80} size={68} opacity={0.06} />
    </g>
  )
}
