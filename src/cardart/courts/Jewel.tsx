/** Reflections of a polished stone: glow, outline and highlight, as fractions of the radius. */
export interface JewelCut {
  /**
   * Multiplied by the radius: 1.55 gives a glow of 6.975 around a jewel of radius 4.5.
   */
  glowRadius: number
  glowOpacity: number
  /**
   * Used as the stroke width directly, without scaling by the radius.
   */
  outlineWidth: number
  specular: readonly [rx: number, ry: number]
}

interface JewelProps {
  cx: number
  cy: number
  r: number
  gradientId: string
  glow: string
  cut: JewelCut
}

export function Jewel({ cx, cy, r, gradientId, glow, cut }: JewelProps) {
  // Both radii scale with the jewel, as does the highlight's shift to the upper left: 1.44 and
  // 1.89 units for a radius of 4.5.
  const [rx, ry] = cut.specular
  return (
    <>
      <circle cx={cx} cy={cy} r={cut.glowRadius * r} fill={glow} opacity={cut.glowOpacity} />
      <circle cx={cx} cy={cy} r={r} fill={`url(#${gradientId})`} stroke="#15090a" strokeWidth={cut.outlineWidth} />
      <ellipse cx={cx - 0.32 * r} cy={cy - 0.42 * r} rx={rx * r} ry={ry * r} fill="#fff" opacity={0.85} />
    </>
  )
}
