import { renderToStaticMarkup } from 'react-dom/server'
import { RANK_ORDER, type Rank } from '../../engine/rules/cards'
import type { SuitLetter } from '../suitLetters'
import { CardFacePrint } from './CardFacePrint'

const SUITS: readonly SuitLetter[] = ['S', 'H', 'D', 'C']

function renderCardFace(rank: Rank, suit: SuitLetter): string {
  const svg = renderToStaticMarkup(
    <svg>
      <CardFacePrint rank={rank} suit={suit} />
    </svg>,
  )
  return svg.slice('<svg>'.length, -'</svg>'.length)
}

/**
 * The SVG markup of every card face, by rank and suit. It is created during the build
 * (`scripts/site/prerenderCards.ts`), because phones parse the two hundred shapes of a court card much faster than
 * React can create them one by one.
 */
export const CARD_FACE_SVGS: Readonly<Record<string, string>> = Object.fromEntries(
  RANK_ORDER.flatMap((rank) => SUITS.map((suit) => [rank + suit, renderCardFace(rank, suit)])),
)
