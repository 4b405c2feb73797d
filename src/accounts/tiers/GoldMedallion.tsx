import './GoldMedallion.css'

type GoldMedallionProps = {
  /** Prefix of the gradients' ids. Must be different for medals with different colours. */
  id: string
  rim: { radius: number; width: number }
  discRadius: number
  /** Position of the middle colour in the gradient. */
  middleColourOffset?: string
  middle: string
  dark: string
  glyph: string
  glyphSize: number
  /** Vertical offset of the symbol from the centre. */
  glyphOffset: number
  /** Draws a thin line between border and disc. */
  hasInnerRing?: boolean
  className?: string
}

/** A gold medal, used for tiers, match results and achievements. */
export function GoldMedallion(props: GoldMedallionProps) {
  const {
    id,
    rim,
    discRadius,
    middleColourOffset = '55%',
    middle,
    dark,
    glyph,
    glyphSize,
    glyphOffset,
    hasInnerRing,
  } = props
  return (
    <svg className={`medallion ${props.className ?? ''}`} viewBox="-50 -50 100 100" aria-hidden="true">
      <defs>
        <linearGradient id={`medallion-rim-${id}`} x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#fff5d8" />
          <stop offset="42%" stopColor="#f1d27a" />
          <stop offset="1" stopColor="#8a6418" />
        </linearGradient>
        <radialGradient id={`medallion-disc-${id}`} cx="40%" cy="35%" r="65%">
          <stop offset="0" stopColor="#fff5d8" />
          <stop offset={middleColourOffset} stopColor={middle} />
          <stop offset="1" stopColor={dark} />
        </radialGradient>
      </defs>
      <circle r={rim.radius} fill="none" stroke={`url(#medallion-rim-${id})`} strokeWidth={rim.width} />
      {hasInnerRing && <circle r="35" fill="none" stroke="#8a6418" strokeWidth="0.55" opacity="0.55" />}
      <circle r={discRadius} fill={`url(#medallion-disc-${id})`} />
      <text y={glyphOffset} fontSize={glyphSize} textAnchor="middle">
        {glyph}
      </text>
    </svg>
  )
}
