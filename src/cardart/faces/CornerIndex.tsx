import type { Rank } from '../../engine/rules/cards'
import { Lettering } from '../Lettering'
import type { SuitLetter } from '../suitLetters'
import { SuitGlyph } from './SuitGlyph'

/** Horizontal scale of wide ranks, which would otherwise overlap the frame or the panel of a court card. */
const HORIZONTAL_SCALE: Partial<Record<Rank, number>> = { '10': 0.76, Q: 0.84, K: 0.88 }
const CORNERS = ['translate(82 130)', 'translate(618 850) rotate(180)']

type CornerIndexProps = { rank: Rank; suit: SuitLetter; ink: string; edge: string; offsetY?: number }

/** The rank with the symbol of the suit below it, in two corners of a card face. */
export function CornerIndex({ rank, suit, ink, edge, offsetY = 0 }: CornerIndexProps) {
  return CORNERS.map((corner) => (
    <g key={corner} transform={offsetY ? `${corner} translate(0 ${offsetY})` : corner}>
      <Lettering
        text={rank}
        size={129}
        y={0}
        isOnBaseline
        horizontalScale={HORIZONTAL_SCALE[rank]}
        fill={ink}
        edge={edge}
        edgeWidth={2.6}
      />
      <SuitGlyph suit={suit} fill={ink} transform="translate(0 130) scale(0.99)" />
    </g>
  ))
}
