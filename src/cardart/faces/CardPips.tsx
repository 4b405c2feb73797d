import { isRedSuitLetter, type SuitLetter } from '../suitLetters'
import { pipFill } from './cardFaceDefs'
import { PIP_LAYOUTS, type PipRank } from './pipLayouts'
import { SuitGlyph } from './SuitGlyph'

/**
 * Colour of small black suit symbols. They have no gradient, because a highlight on black looks like damage at this
 * size.
 */
const PLAIN_BLACK = '#14110d'

export function CardPips({ rank, suit }: { rank: PipRank; suit: SuitLetter }) {
  const fill = isRedSuitLetter(suit) ? pipFill(suit) : PLAIN_BLACK
  return PIP_LAYOUTS[rank].map(([x, y]) => (
    <SuitGlyph
      key={`${x} ${y}`}
      suit={suit}
      fill={fill}
      transform={`translate(${350 + 110 * x} ${490 + 280 * y}) ${y > 0 ? 'rotate(180) ' : ''}scale(0.95)`}
    />
  ))
}
