/**
 * Creates the cards on the landing page from the game's own card drawings, and the card back of the press kit.
 *   node --import tsx scripts/assets/landingArt.tsx
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { Window } from 'happy-dom'
import type { ReactElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { CardBackBackground, CardBackOutline } from '../../src/cardart/backs/CardBackBackground'
import { cardBackFill, installCardBackDefs } from '../../src/cardart/backs/cardBackDefs'
import { MonogramMotif } from '../../src/cardart/backs/MonogramMotif'
import { DEFAULT_CARD_BACK_ID, getCardBackVisual } from '../../src/cardart/cardBackCatalogue'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from '../../src/cardart/cardBox'
import { CardFace } from '../../src/cardart/faces/CardFace'
import { installCardFaceDefs } from '../../src/cardart/faces/cardFaceDefs'
import { referencedDefs } from '../../src/cardart/svgDefs'
import { makePictures } from './makePictures'

/** Image size in pixels: three times the size on phones, so that the cards are sharp on large screens, too. */
const SIZE = { width: 330, height: 462 }

// The card components add their SVG definitions to `document`, which does not exist in Node.
Object.assign(globalThis, { document: new Window().document })
installCardFaceDefs()
const back = getCardBackVisual(DEFAULT_CARD_BACK_ID)
installCardBackDefs(back)

const fillOf = (name: Parameters<typeof cardBackFill>[1]) => cardBackFill(back, name)
const fills = {
  field: fillOf('field'),
  damask: fillOf('damask'),
  damaskOpacity: 0.55,
  shine: fillOf('shine'),
  shadow: fillOf('shadow'),
  metal: fillOf('metal'),
}

const CARDS: Record<string, ReactElement> = {
  ace: <CardFace rank="A" suit="S" detail="rich" />,
  king: <CardFace rank="K" suit="H" detail="rich" />,
  back: (
    <>
      <CardBackBackground detail="rich" defs={fills} />
      <g transform="translate(350 490)">
        <MonogramMotif visual={back} detail="rich" />
      </g>
      <CardBackOutline />
    </>
  ),
  queen: <CardFace rank="Q" suit="C" detail="rich" />,
  jack: <CardFace rank="J" suit="D" detail="rich" />,
}

const drawings = Object.entries(CARDS).map(([name, card]) => {
  const markup = renderToStaticMarkup(
    <svg xmlns="http://www.w3.org/2000/svg" {...SIZE} viewBox={`0 0 ${CARD_BOX_WIDTH} ${CARD_BOX_HEIGHT}`}>
      {card}
    </svg>,
  )
  return { name, drawing: markup.replace('>', `>${referencedDefs(markup)}`) }
})

await makePictures(
  drawings.map(({ name, drawing }) => ({ file: `landing-art/${name}`, ...SIZE, drawing, formats: ['webp'] })),
)
const cardBack = drawings.find(({ name }) => name === 'back')
if (cardBack) writeFileSync(join(import.meta.dirname, '../../public/card-back.svg'), cardBack.drawing)
