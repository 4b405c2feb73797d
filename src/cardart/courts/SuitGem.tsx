/*
 * Draws a tiny jewel centred on (x, y). The suit's id picks one of four drawings, a circle for
 * hearts, and each is layered as a body, an inner facet or stem, and a white glint.
 */
import type { SuitArt } from './courtArt'

interface SuitGemProps {
  suit: SuitArt
  /**
   * The colours come from these two props; of the suit itself, only the id is read.
   */
  accent: string
  ink: string
  x: number
  y: number
  size?: number
}

/** A small gem cut in the shape of the suit; drawn at size 1 and scaled. */
export function SuitGem({ suit, accent, ink, x, y, size = 2.2 }: SuitGemProps) {
  // The group's scale also enlarges strokes, so the width is divided by size first. At size 1.4 it
  // is 0.25, which scales back to 0.35, and gems of all sizes get equally thin outlines. Size must
  // therefore not be 0.
  const outline = { stroke: accent, strokeWidth: 0.35 / size }
  return (
    <g transform={`translate(${x} ${y}) scale(${size})`}>
      {suit.id === 'spades' && (
        <>
          <path d="M0 -1L.7 .4 0 1-.7 .4Z" fill={ink} {...outline} />
          <path d="M0 -.5L.35 .2 0 .5-.35 .2Z" fill={accent} opacity={0.7} />
          <ellipse cx={-0.3} cy={-0.3} rx={0.15} ry={0.25} fill="#fff" opacity={0.55} />
        </>
      )}
      {suit.id === 'hearts' && (
        <>
          <circle r={1} fill={ink} {...outline} />
          <circle r={0.55} fill={accent} opacity={0.7} />
          <circle cx={-0.35} cy={-0.35} r={0.22} fill="#fff" opacity={0.6} />
        </>
      )}
      {suit.id === 'diamonds' && (
        <>
          <path d="M0 -1L.85 0 0 1-.85 0Z" fill={ink} {...outline} />
          <path d="M0 -.5L.4 0 0 .5-.4 0Z" fill={accent} opacity={0.75} />
          <path d="M0 -.8L-.6 0 0 -.3Z" fill="#fff" opacity={0.55} />
        </>
      )}
      {suit.id === 'clubs' && (
        <>
          <g fill={ink} stroke={accent} strokeWidth={0.3 / size}>
            <circle cx={-0.5} cy={0.2} r={0.55} />
            <circle cx={0.5} cy={0.2} r={0.55} />
            <circle cy={-0.4} r={0.55} />
          </g>
          <rect x={-0.15} y={0.4} width={0.3} height={0.5} fill={ink} />
          <circle cx={-0.6} cy={0.05} r={0.15} fill="#fff" opacity={0.5} />
        </>
      )}
    </g>
  )
}
