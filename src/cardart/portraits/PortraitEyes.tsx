/*
 * Draws a pair of eyes from one measured shape. The whites have fixed centres at x 44 and 56,
 * while irises and glints bring their own x positions, so a figure can shift its gaze.
 */
import { PORTRAIT_INK as INK } from './portraitPalettes'

export interface EyeShape {
  y: number
  white: readonly [rx: number, ry: number]
  iris: { r: number; y: number; xs: readonly [number, number] }
  pupil: number
  glint: { r: number; y: number; xs: readonly [number, number] }
}

interface PortraitEyesProps {
  shape: EyeShape
  color: string
}

export function PortraitEyes({ shape, color }: PortraitEyesProps) {
  const { iris, glint, white } = shape
  // `side` is 0 for x 44 and 1 for x 56, and picks the matching entry of each `xs` pair.
  return [44, 56].map((x, side) => (
    <g key={x}>
      <ellipse
        cx={x}
        cy={shape.y}
        rx={white[0]}
        ry={white[1]}
        fill={INK.eyeWhite}
        stroke={INK.outline}
        strokeWidth={0.4}
      />
      <circle cx={iris.xs[side]} cy={iris.y} r={iris.r} fill={color} />
      <circle cx={iris.xs[side]} cy={iris.y} r={shape.pupil} fill={INK.pupil} />
      <circle cx={glint.xs[side]} cy={glint.y} r={glint.r} fill="#fff" />
    </g>
  ))
}
