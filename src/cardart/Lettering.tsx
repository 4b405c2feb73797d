import type { SVGProps } from 'react'
import { INSCRIPTIONS, type Inscription } from './inscriptions'

type LetteringProps = Pick<SVGProps<SVGPathElement>, 'fill' | 'opacity'> & {
  text: Inscription
  size: number
  /** Vertical position: the middle of the text, or its baseline if `standing` is set. */
  y: number
  standing?: boolean
  /** Horizontal scale of the letters; 1 is normal. */
  narrow?: number
  edge?: string
  edgeWidth?: number
}

export function Lettering(props: LetteringProps) {
  const { text, size, y, standing = false, narrow = 1, edge, edgeWidth = 0, ...paint } = props
  const { path, middle } = INSCRIPTIONS[text]
  const scale = size / 1000
  const baseline = standing ? y : y - middle * scale
  return (
    <path
      d={path}
      transform={`translate(0 ${baseline.toFixed(1)}) scale(${(scale * narrow).toFixed(4)} ${scale})`}
      stroke={edge}
      strokeWidth={edge && edgeWidth / scale}
      paintOrder="stroke"
      {...paint}
    />
  )
}
