/*
 * Draws studs at 45-degree steps on a circle of radius 48 around (50, 50), from positions computed
 * once when the module loads.
 */
import { PORTRAIT_INK as INK } from './portraitPalettes'

const RIVETS = Array.from({ length: 8 }, (_, i) => {
  // For i = 1 the angle is π/4, which gives (83.94, 83.94) after rounding.
  const angle = (i * Math.PI) / 4
  return { x: Number((50 + 48 * Math.cos(angle)).toFixed(2)), y: Number((50 + 48 * Math.sin(angle)).toFixed(2)) }
})

/** The eight studs that hold a portrait's frame. */
export function PortraitRivets() {
  return RIVETS.map(({ x, y }) => (
    <g key={`${x} ${y}`}>
      <circle cx={x} cy={y} r={1.2} fill={INK.brassLight} stroke={INK.outline} strokeWidth={0.25} />
      <circle cx={x - 0.35} cy={y - 0.35} r={0.35} fill="#fff" opacity={0.75} />
    </g>
  ))
}
