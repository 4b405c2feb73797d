/*
 * Draws a round medallion with a ring of 16 tick marks, eight petals and a stack of circles in the
 * middle. The tick paths are computed once when the module loads, and the petals are one path
 * repeated under eight rotations. Order matters: the central circles come last and cover the inner
 * ends of the petals.
 */
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import type { MotifProps } from './motifProps'

const PETAL = 'M0-28C-13-50-27-70-27-97C-27-124-9-142 0-160C9-142 27-124 27-97C27-70 13-50 0-28Z'

/**
 * Returns eight radial ticks between radii 178 and 198, every second one of 16 directions that lie
 * 22.5 degrees apart. For k = 2 the angle is 45 degrees, which gives "M125.9 125.9L140.0 140.0".
 */
function tickMarksPath(first: number): string {
  let path = ''
  for (let k = first; k < 16; k += 2) {
    const [x, y] = [Math.cos((k * Math.PI) / 8), Math.sin((k * Math.PI) / 8)]
    path += `M${(178 * x).toFixed(1)} ${(178 * y).toFixed(1)}L${(198 * x).toFixed(1)} ${(198 * y).toFixed(1)}`
  }
  return path
}

/**
 * Even steps are multiples of 45 degrees and line up with the petals; odd steps fall midway
 * between them.
 */
const STRONG_TICKS = tickMarksPath(0)
const FINE_TICKS = tickMarksPath(1)

export function KolamMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
  return (
    <>
      <Medallion
        shape={{ kind: 'ellipse', outer: [220, 220], inner: [208, 208] }}
        ground={visual.palette.dark}
        groundOpacity={0.7}
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.55}
        metal={metal}
        detail={detail}
      />
      <g stroke={metal} strokeLinecap="round" opacity={0.85}>
        <path d={STRONG_TICKS} strokeWidth={2.5} />
        <path d={FINE_TICKS} strokeWidth={1.2} />
      </g>
      {[0, 45, 90, 135, 180, 225, 270, 315].map((turn) => (
        <g key={turn} transform={`rotate(${turn})`}>
          <path d={PETAL} fill={metal} fillOpacity={0.4} stroke={metal} strokeWidth={2.2} />
          {detail !== 'plain' && <rect x={-0.4} y={-150} width={0.8} height={116} fill={metal} opacity={0.7} />}
        </g>
      ))}
      <circle r={44} fill={visual.palette.dark} fillOpacity={0.85} stroke={metal} strokeWidth={2.4} />
      <circle r={30} fill="none" stroke={metal} strokeWidth={0.9} opacity={0.6} />
      <circle r={14} fill={visual.gem ?? visual.accent.lift} stroke={metal} strokeWidth={1.5} />
      <circle cx={-3} cy={-3} r={5} fill="#fff" opacity={0.55} />
    </>
  )
}
