import type { CourtSkin } from './ProfileFace'

interface FistProps {
  x: number
  y: number
  /** Side of the staff on which the fingers are visible: 1 is left, -1 is right. */
  direction: 1 | -1
  skin: CourtSkin
  ink: string
}

/** A hand closed around an upright staff at (x, y). */
export function Fist({ x, y, direction, skin, ink }: FistProps) {
  return (
    <g transform={`translate(${x} ${y}) scale(${direction} 1)`} stroke={ink} strokeWidth={0.35}>
      <path d="M3.4 -3.4C4.8 -1.6 4.8 2.4 3.4 4.8L-1.6 5.2 -2 -3.6Z" fill={skin.skin} />
      <g fill={skin.skin}>
        <rect x={-4} y={-3.9} width={6.2} height={2.5} rx={1.25} />
        <rect x={-4.4} y={-1.6} width={6.6} height={2.5} rx={1.25} />
        <rect x={-4.2} y={0.7} width={6.2} height={2.4} rx={1.2} />
        <rect x={-3.6} y={2.9} width={5.2} height={2.2} rx={1.1} />
      </g>
      <path
        d="M3.8 -2.6C2.6 -5 .4 -5.6 -1.4 -4.8C-2.4 -4.2 -1.8 -3 -.8 -3.1C.8 -3.2 1.6 -2.2 2.4 -.6Z"
        fill={skin.light}
      />
      <path d="M-3 -3.2H-1M-3.4 -.9H-1.2M-3.2 1.4H-1.2" stroke={skin.light} strokeWidth={0.5} fill="none" />
      <path
        d="M2.8 1C3.2 2.2 3 3.4 2.4 4.4M1.9 1.6C2.3 2.6 2 3.6 1.6 4.4"
        stroke={skin.shade}
        strokeWidth={0.3}
        fill="none"
      />
    </g>
  )
}
