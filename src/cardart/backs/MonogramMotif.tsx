/*
 * Draws a medallion with a monogram on it, and adds a cabochon if the record has a gem. The gem
 * also changes the layout: the rule moves from y = 60 to 94 and the numeral from 130 to 150, which
 * frees the space around y = 60 for the stone.
 */
import { Cabochon } from './Cabochon'
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'
import type { MotifProps } from './motifProps'

export function MonogramMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
  return (
    <>
      <Medallion
        shape={{ kind: 'ellipse', outer: [160, 220], inner: [148, 208] }}
        ground={visual.palette.dark}
        groundOpacity={0.65}
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.75}
        metal={metal}
        detail={detail}
      />
      <Monogram
        letter={[-30, 150, 2]}
        rule={[visual.gem ? 94 : 60, 90, 2]}
        numeral={[visual.gem ? 150 : 130, 60, 1.4]}
        metal={metal}
      />
      {visual.gem && <Cabochon y={60} gem={visual.gem} metal={metal} />}
    </>
  )
}
