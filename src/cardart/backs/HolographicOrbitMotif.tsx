/*
 * Draws an elliptical medallion, three nested dashed ellipses, a monogram and, if the record has a
 * gem, a small round stone near the bottom. The ellipses, the monogram and the rim of the stone
 * share the record's holo gradient, while the medallion takes its metal one. All shapes are placed
 * around the origin, so the caller decides where the motif lands.
 */
import { cardBackFill } from './cardBackDefs'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'
import type { MotifProps } from './motifProps'
import './HolographicOrbitMotif.css'

export function HolographicOrbitMotif({ visual, detail, suppressAnimation = false }: MotifProps) {
  const hologramFill = cardBackFill(visual, 'holo')
  // The stone's position sits on an outer group, because a CSS transform applied through the class
  // would override a transform attribute on the same element.
  return (
    <>
      <Medallion
        shape={{ kind: 'ellipse', outer: [180, 232], inner: [168, 220] }}
        ground={visual.palette.dark}
        groundOpacity={0.85}
        metal={cardBackFill(visual, 'metal')}
        detail={detail}
      />
      <g
        className={suppressAnimation ? undefined : 'card-back-orbit'}
        data-suppress={suppressAnimation}
        fill="none"
        stroke={hologramFill}
      >
        <ellipse rx={160} ry={210} strokeWidth={3.5} strokeDasharray="14 7" opacity={0.85} />
        <ellipse rx={128} ry={168} strokeWidth={2.5} strokeDasharray="8 5" opacity={0.75} />
        <ellipse rx={96} ry={126} strokeWidth={1.8} strokeDasharray="4 3" opacity={0.65} />
      </g>
      <Monogram
        letter={[-22, 140, 2]}
        rule={[62, 90, 2, 0.9]}
        numeral={[120, 58, 1.4]}
        metal={hologramFill}
        ink="#02050a"
      />
      {visual.gem && (
        <g transform="translate(0 178)">
          <g className={suppressAnimation ? undefined : 'card-back-sparkle'} data-suppress={suppressAnimation}>
            <circle r={9} fill={visual.gem} fillOpacity={0.9} stroke={hologramFill} strokeWidth={1.4} />
          </g>
        </g>
      )}
    </>
  )
}
