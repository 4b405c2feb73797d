/*
 * Draws an oval medallion with a small crown in its upper part, then the monogram and, if the
 * visual has a gem, an oval cabochon. The crown has its own group, moved up by 170, so its shapes
 * use coordinates relative to its base.
 */
import { Cabochon } from './Cabochon'
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'
import type { MotifProps } from './motifProps'

/**
 * The monogram needs no shift for a gem here: the oval stone at y 76 reaches down to 90, and the
 * rule starts from 108.
 */
export function CrownMonogramMotif({ visual, detail }: MotifProps) {
  const metal = cardBackFill(visual, 'metal')
  // The crown has jewels even without a gem and then takes their colour from the accent. The
  // cabochon has no such fallback and is left out.
  const jewel = visual.gem ?? visual.accent.lift
  return (
    <>
      <Medallion
        shape={{ kind: 'ellipse', outer: [170, 232], inner: [158, 220] }}
        ground={visual.palette.dark}
        groundOpacity={0.65}
        damask={cardBackFill(visual, 'damask')}
        damaskOpacity={0.75}
        metal={metal}
        detail={detail}
      />
      <g transform="translate(0 -170)" stroke="#1a0f02">
        <g fill={metal} strokeWidth={1.4} strokeLinejoin="round">
          <rect x={-72} width={144} height={18} rx={2} />
          <path d="M-72 0L-54-36L-36-8L-18-48L0-10L18-48L36-8L54-36L72 0Z" />
        </g>
        <circle cy={-32} r={6} fill={jewel} />
        <circle cx={-36} cy={-12} r={3.5} fill={jewel} stroke="none" />
        <circle cx={36} cy={-12} r={3.5} fill={jewel} stroke="none" />
      </g>
      <Monogram letter={[-10, 140, 2]} rule={[108, 100, 2]} numeral={[160, 60, 1.4]} metal={metal} />
      {visual.gem && <Cabochon y={76} gem={visual.gem} metal={metal} oval />}
    </>
  )
}
