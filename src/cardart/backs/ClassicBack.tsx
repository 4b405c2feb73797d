/*
 * Draws the default back with fills from the card face defs, not from a catalogue visual.
 * ClassicBack provides the SVG element and the cache, and ClassicBackArt stacks background, oval
 * medallion, monogram and outline. Nothing here installs the fills, so whoever renders this must
 * do so, as ClosedCard does with installCardFaceDefs.
 */
import { memo } from 'react'
import { CachedSvg } from '../CachedSvg'
import { type CardDetail, cardDetail, cardSvgProps } from '../cardBox'
import { cardFaceFill } from '../faces/cardFaceDefs'
import { CardBackBackground, CardBackOutline } from './CardBackBackground'
import { Medallion } from './Medallion'
import { Monogram } from './Monogram'

/** The default card back. It has no accessible name, because screen readers need none for closed cards. */
export const ClassicBack = memo(function ClassicBack({ width, className }: { width: number; className?: string }) {
  // The detail is part of the cache name because the drawing depends on it. Cards of different
  // widths share an image as long as their detail is the same.
  const detail = cardDetail(width)
  return (
    <svg {...cardSvgProps(width, className)} data-card-back-theme="midnight-sapphire">
      <CachedSvg name={`classic-${detail}`}>
        <ClassicBackArt detail={detail} />
      </CachedSvg>
    </svg>
  )
})

/**
 * Takes the detail as its only prop, so with `memo` a change of width within one level of detail
 * does not render these shapes again.
 */
const ClassicBackArt = memo(function ClassicBackArt({ detail }: { detail: CardDetail }) {
  const gold = cardFaceFill('gold')
  return (
    <>
      <CardBackBackground
        detail={detail}
        defs={{
          field: cardFaceFill('sapphire'),
          damask: cardFaceFill('damask'),
          damaskOpacity: 0.45,
          shine: cardFaceFill('back-shine'),
          shadow: cardFaceFill('back-shadow'),
          metal: gold,
        }}
      />
      <g transform="translate(350 490)">
        <Medallion
          shape={{ kind: 'ellipse', outer: [160, 220], inner: [148, 208] }}
          ground="#02091a"
          groundOpacity={0.55}
          damask={cardFaceFill('damask')}
          damaskOpacity={0.7}
          metal={gold}
          detail={detail}
        />
        <Monogram letter={[-30, 150, 2]} rule={[60, 90, 2]} numeral={[130, 60, 1.4]} metal={gold} />
      </g>
      <CardBackOutline />
    </>
  )
})
