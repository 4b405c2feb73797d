import type { SuitArt } from './courtArt'
import { SuitIcon } from './SuitIcon'

export type BadgeShape = 'shield' | 'oval' | 'lozenge'

interface SuitBadgeProps {
  suit: SuitArt
  shape: BadgeShape
  x: number
  y: number
  size: number
}

/** A small shield or similar shape that contains the symbol of the suit. */
export function SuitBadge({ suit, shape, x, y, size }: SuitBadgeProps) {
  const { ink, accent, panelFill } = suit
  const outline = badgeOutline(shape, size / 2, (size * 1.2) / 2)
  return (
    <g transform={`translate(${x} ${y})`}>
      <path d={outline} transform="translate(.5 .7)" fill={ink} opacity={0.22} />
      <path d={outline} fill={panelFill} stroke={accent} strokeWidth={0.6} />
      <path d={outline} transform="scale(.84)" fill="none" stroke={ink} strokeWidth={0.3} opacity={0.42} />
      <path
        d={outline}
        transform="translate(-1.2 -1.4) scale(1.04)"
        fill="none"
        stroke="#fff"
        strokeWidth={0.25}
        opacity={0.45}
      />
      <SuitIcon suit={suit} size={0.78 * size} />
    </g>
  )
}

/** Returns the SVG path of a badge, centred at (0, 0). `w` and `h` are half of its width and height. */
function badgeOutline(shape: BadgeShape, w: number, h: number): string {
  switch (shape) {
    case 'shield':
      return (
        `M${-w + 2.5} ${-h}H${w - 2.5}Q${w - 1.6} ${-h + 1.5} ${w} ${-h + 1.5}V0` +
        `C${w} ${h * 0.5} ${w * 0.5} ${h * 0.8} 0 ${h}C${-w * 0.5} ${h * 0.8} ${-w} ${h * 0.5} ${-w} 0V${-h + 1.5}` +
        `Q${-w + 1.6} ${-h + 1.5} ${-w + 2.5} ${-h}Z`
      )
    case 'oval':
      return `M0 ${-h}C${w + 1} ${-h} ${w + 1} ${h} 0 ${h}C${-w - 1} ${h} ${-w - 1} ${-h} 0 ${-h}Z`
    case 'lozenge':
      return `M0 ${-h}L${w + 0.6} 0 0 ${h} ${-w - 0.6} 0Z`
  }
}
