import type { SVGProps } from 'react'
import { INSCRIPTIONS, type Inscription } from './inscriptions'

type LetteringProps = Pick<SVGProps<SVGPathElement>, 'fill' | 'opacity'> & {
  text: Inscription
  size: number
  /** Vertical position of the middle of the text, or of its baseline if `isOnBaseline` is set. */
  y: number
  isOnBaseline?: boolean
  /** Horizontal scale of the letters; 1 is normal. */
  horizontalScale?: number
  edge?: string
  edgeWidth?: number
}

export function Lettering(props: LetteringProps) {
  const { text, size, y, isOnBaseline = false, horizontalScale = 1, edge, edgeWidth = 0, ...fill } = props
  const { path, middle } = INSCRIPTIONS[text]
  const scale = size / 1000
  const baseline = isOnBaseline ? y : y - middle * scale
  return (
    <path
      d={path}
      transform={`translate(0 ${baseline.toFixed(1)}) scale(${(scale * horizontalScale).toFixed(4)} ${scale})`}
      stroke={edge}
      strokeWidth={edge && edgeWidth / scale}
      paintOrder="stroke"
      {...fill}
    />
  )
}
