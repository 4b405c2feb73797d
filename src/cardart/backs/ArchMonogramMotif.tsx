/*
 * Draws a motif around the origin, which CardBackArt moves to the centre of the card. An arched
 * medallion comes first, then four flourishes, then the monogram and, if the visual has a gem, a
 * cabochon. The metal and damask fills are those of the visual, obtained through cardBackFill.
 */
import { Cabochon } from './Cabochon'
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'
import type { MotifProps } from './motifProps'

/**
 * One curve is mirrored into the four corners by negative scales. The strings also serve as React
 * keys, so they must stay distinct.
 */
const FLOURISHES = [
  'translate(-130 -180)',
  'translate(130 -180) scale(-1 1)',
  'translate(-130 180) scale(1 -1)',
  'translate(130 180) scale(-1 -1)',
]

/**
 * A gem needs room inside the monogram. Its stone is centred at y 64 with a radius of 14 and so
 * covers 50 to 78, which is why the first value of the rule changes from 60 to 94 and that of the
 * numeral from 124 to 152.
 */
export function ArchMonogramMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
  return (
    <>
      <Medallion
        shape={{
          kind: 'outline',
          outer: 'M-160 220V-90Q-160-240 0-240Q160-240 160-90V220Z',
          inner: 'M-150 210V-86Q-150-228 0-228Q150-228 150-86V210Z',
        }}
        ground={visual.palette.dark}
        groundOpacity={0.7}
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.7}
        metal={metal}
        edge={3.5}
        innerEdge={0.9}
        detail={detail}
      />
      {FLOURISHES.map((transform) => (
        <g key={transform} transform={transform}>
          <path
            d="M0 0C2-14 14-25 30-22C27-8 14 2 0 0Z"
            fill={metal}
            stroke="#1a0f02"
            strokeWidth={0.6}
            opacity={0.95}
          />
          <path d="M4 4C22 0 40 10 38 28" fill="none" stroke={metal} strokeWidth={1.6} opacity={0.85} />
        </g>
      ))}
      <Monogram
        letter={[-30, 148, 2]}
        rule={[visual.gem ? 94 : 60, 90, 2]}
        numeral={[visual.gem ? 152 : 124, 58, 1.4]}
        metal={metal}
      />
      {visual.gem && <Cabochon y={64} gem={visual.gem} metal={metal} />}
    </>
  )
}
