import { CARD_BOX_WIDTH } from '../../../src/cardart/cardBox'
import { CardFace } from '../../../src/cardart/faces/CardFace'
import type { SuitLetter } from '../../../src/cardart/suitLetters'
import type { Rank } from '../../../src/engine/rules/cards'

type LaidCardProps = {
  rank: Rank
  suit: SuitLetter
  width: number
  /** The centre of the card. */
  x: number
  y: number
  /** Rotation in degrees. */
  turn?: number
}

/** A single card with its shadow, for use in a larger drawing. */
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
