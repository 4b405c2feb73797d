import { renderToStaticMarkup } from 'react-dom/server'
import { RANK_ORDER, type Rank } from '../../engine/rules/cards'
import type { SuitLetter } from '../suitLetters'
import { FacePrint } from './FacePrint'

const SUITS: readonly SuitLetter[] = ['S', 'H', 'D', 'C']

function draw(rank: Rank, suit: SuitLetter): string {
  const svg = renderToStaticMarkup(
    <svg>
      <FacePrint rank={rank} suit={suit} />
    </svg>,
  )
  return svg.slice('<svg>'.length, -'</svg>'.length)
}

/**
 * What is printed on each face, as text, by rank and suit. This file runs while the page is built, and the page gets its
 * result alone (`scripts/site/drawnAhead.ts`): a phone reads the two hundred shapes of a court in a fraction of the time
 * that it takes to make them one by one.
 */
export const FACE_PRINTS: Readonly<Record<string, string>> = Object.fromEntries(
  RANK_ORDER.flatMap((rank) => SUITS.map((suit) => [rank + suit, draw(rank, suit)])),
)
