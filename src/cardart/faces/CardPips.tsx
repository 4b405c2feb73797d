import type { SuitLetter } from '../suitLetters'
import { pipMetal } from './facePaints'
import { PIP_LAYOUTS, type PipRank } from './pipLayouts'
import { SuitGlyph } from './SuitGlyph'

export function CardPips({ rank, suit }: { rank: PipRank; suit: SuitLetter }) {
  const metal = pipMetal(suit)
  return PIP_LAYOUTS[rank].map(([x, y]) => (
    <SuitGlyph
      key={`${x} ${y}`}
      suit={suit}
      fill={metal}
      transform={`translate(${350 + 110 * x} ${490 + 280 * y}) ${y > 0 ? 'rotate(180) ' : ''}scale(0.95)`}
    />
  ))
}
