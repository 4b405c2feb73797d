/*
 * Draws an eight-pointed star on a round medallion, then lays a dark disc with a second ring over
 * its middle to carry a smaller monogram. The order matters, because the disc covers the place
 * where the points meet.
 */
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'
import type { MotifProps } from './motifProps'

/**
 * Even values of `k` give the long points at 0, 90, 180 and 270 degrees, and odd values the
 * shorter, fainter diagonals. For example, 3 gives a turn of 135, a length of 170 and an opacity
 * of 0.7.
 */
const COMPASS_POINTS = [0, 1, 2, 3, 4, 5, 6, 7].map((k) => ({
  turn: k * 45,
  length: k % 2 ? 170 : 218,
  opacity: k % 2 ? 0.7 : 0.95,
}))

/**
 * The long points reach 218, past the inner ellipse at 210 but short of the outer one at 222.
 */
export function CompassMonogramMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
  return (
    <>
      <Medallion
        shape={{ kind: 'ellipse', outer: [222, 222], inner: [210, 210] }}
        ground={visual.palette.dark}
        groundOpacity={0.7}
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.55}
        metal={metal}
        detail={detail}
      />
      {COMPASS_POINTS.map(({ turn, length, opacity }) => (
        <g key={turn} transform={`rotate(${turn})`} stroke="#1a0f02">
          <path d={`M-10 0L0-${length}L10 0Z`} fill={metal} strokeWidth={0.8} opacity={opacity} />
          {detail !== 'plain' && <path d={`M0 0V-${length}`} strokeWidth={0.5} opacity={0.55} />}
        </g>
      ))}
      <circle r={88} fill={visual.palette.dark} fillOpacity={0.92} stroke={metal} strokeWidth={2.4} />
      <circle r={78} fill="none" stroke={metal} strokeWidth={0.9} opacity={0.6} />
      <Monogram letter={[-14, 92, 1.6]} rule={[32, 50, 1.4]} numeral={[58, 34, 1]} metal={metal} />
    </>
  )
}
