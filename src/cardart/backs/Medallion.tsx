/*
 * Paints the backdrop of a motif as up to four layers of one shape: ground, fabric pattern, outer
 * edge and inner edge. The shape is either a pair of ellipses or a pair of path strings, and
 * Outline hides that difference from the layers. At the plain level of detail only the ground and
 * the outer edge remain.
 */
import type { ComponentProps } from 'react'
import type { CardDetail } from '../cardBox'

export type MedallionShape =
  | {
      readonly kind: 'ellipse'
      readonly outer: readonly [rx: number, ry: number]
      readonly inner: readonly [rx: number, ry: number]
    }
  | { readonly kind: 'outline'; readonly outer: string; readonly inner: string }

export type MedallionProps = {
  shape: MedallionShape
  ground: string
  groundOpacity: number
  /** Fill with a fabric pattern. Omitted on card backs that have no pattern behind the motif. */
  damask?: string
  /**
   * Without a value the attribute is left out, and the pattern is painted at full opacity.
   */
  damaskOpacity?: number
  metal: string
  edge?: number
  innerEdge?: number
  innerOpacity?: number
  detail: CardDetail
}

/** The dark area behind a central motif: background, fabric pattern and two outlines. */
export function Medallion(props: MedallionProps) {
  const { shape, metal, edge = 3, innerEdge = 0.8, innerOpacity = 0.55, detail } = props
  return (
    <>
      <Outline shape={shape} fill={props.ground} opacity={props.groundOpacity} />
      {props.damask && detail !== 'plain' && (
        <Outline shape={shape} fill={props.damask} opacity={props.damaskOpacity} />
      )}
      <Outline shape={shape} fill="none" stroke={metal} strokeWidth={edge} />
      {detail !== 'plain' && (
        <Outline shape={shape} inner fill="none" stroke={metal} strokeWidth={innerEdge} opacity={innerOpacity} />
      )}
    </>
  )
}

/**
 * Draws the outer shape unless inner is set. The path receives every paint attribute, but the
 * ellipse only the four picked out below, so a further attribute has to be added there to affect
 * both kinds.
 */
function Outline({ shape, inner, ...paint }: { shape: MedallionShape; inner?: boolean } & ComponentProps<'path'>) {
  if (shape.kind === 'outline') return <path d={inner ? shape.inner : shape.outer} {...paint} />
  const [rx, ry] = inner ? shape.inner : shape.outer
  const { fill, stroke, strokeWidth, opacity } = paint
  return <ellipse rx={rx} ry={ry} fill={fill} stroke={stroke} strokeWidth={strokeWidth} opacity={opacity} />
}
