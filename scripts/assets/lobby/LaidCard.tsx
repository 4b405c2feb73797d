import { CARD_BOX_WIDTH } from '../../../src/cardart/cardBox'
import { CardFace } from '../../../src/cardart/faces/CardFace'
import type { SuitLetter } from '../../../src/cardart/suitLetters'
import type { Rank } from '../../../src/engine/rules/cards'

type LaidCardProps = {
  rank: Rank
  suit: SuitLetter
  width: number
  /** Where the middle of the card lies. */
  x: number
  y: number
  /** The turn in degrees. */
  turn?: number
}

/** A card of the deck lying in a larger drawing, with its shadow. */
export function LaidCard({ rank, suit, width, x, y, turn = 0 }: LaidCardProps) {
  const height = width * 1.4
  return (
    <g transform={`translate(${x} ${y}) rotate(${turn}) translate(${-width / 2} ${-height / 2})`}>
      <rect x={-1.5} y={2} width={width + 3} height={height + 3} rx={width * 0.08} opacity={0.34} />
      <g transform={`scale(${width / CARD_BOX_WIDTH})`}>
        <CardFace rank={rank} suit={suit} detail="fine" />
      </g>
    </g>
  )
}
