/*
 * Draws a flower from back to front around the point where the stem meets the head: stem, leaf,
 * petals, gem and calyx. The stem runs from there to 28 units below. Later shapes cover the joints
 * of earlier ones, so their order matters.
 */
import type { ReactNode } from 'react'
import { HIGHLIGHT_CREAM, type SuitArt } from './courtArt'
import { SuitGem } from './SuitGem'

interface FlowerProps {
  suit: SuitArt
  x: number
  y: number
  /**
   * Painted last and in the flower's own coordinates, so the content moves with the flower and can
   * cover the stem.
   */
  children?: ReactNode
}

/** A single flower on its stem. */
export function Flower({ suit, x, y, children }: FlowerProps) {
  const { accent, ink } = suit
  // The stem is stroked twice, 1.5 wide in ink and 1 wide in the accent, which leaves an ink edge
  // of 0.25 on both sides. The petals turn around the origin of the head, not around their own
  // centres, so changing an angle also moves the petal.
  return (
    <g transform={`translate(${x} ${y})`}>
      <path d="M0 0C1.2 9 -1 18 0 28" fill="none" stroke={ink} strokeWidth={1.5} />
      <path d="M0 0C1.2 9 -1 18 0 28" fill="none" stroke={accent} strokeWidth={1} />
      <path
        d="M.6 14C.8 10.6 3 8.6 6 9C5.8 12 3.8 14.2 .6 14Z"
        fill={accent}
        stroke={ink}
        strokeWidth={0.25}
        opacity={0.9}
      />
      <path d="M.8 13.8Q3 11 5.4 9.5" fill="none" stroke={ink} strokeWidth={0.22} />
      <g transform="translate(0 -4)" stroke={ink} strokeWidth={0.3} fill="#F4ECD7">
        <ellipse cx={-2.4} cy={-1} rx={1.4} ry={2.4} transform="rotate(-35)" />
        <ellipse cx={2.4} cy={-1} rx={1.4} ry={2.4} transform="rotate(35)" />
        <ellipse cy={-2.5} rx={1.6} ry={2.8} fill="#FAF3DE" strokeWidth={0.32} />
        <ellipse cx={-1.4} cy={-0.5} rx={1.2} ry={2.1} transform="rotate(-15)" opacity={0.95} />
        <ellipse cx={1.4} cy={-0.5} rx={1.2} ry={2.1} transform="rotate(15)" opacity={0.95} />
        <circle r={1.1} fill={accent} strokeWidth={0.25} />
        <circle r={0.4} fill={HIGHLIGHT_CREAM} stroke="none" />
      </g>
      <SuitGem suit={suit} accent={accent} ink={ink} x={0} y={-4} size={0.7} />
      {/* The calyx holds the petals together. */}
      <path
        d="M-3.2 -3.2C-2.6 -1.6 -1.2 -1.4 0 -2.6C1.2 -1.4 2.6 -1.6 3.2 -3.2C3.2 -.4 1.8 1.6 0 2C-1.8 1.6 -3.2 -.4 -3.2 -3.2Z"
        fill={accent}
        stroke={ink}
        strokeWidth={0.25}
      />
      {children}
    </g>
  )
}
