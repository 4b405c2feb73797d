import type { SuitLetter } from '../../../src/cardart/suitLetters'
import type { Rank } from '../../../src/engine/rules/cards'
import { LaidCard } from './LaidCard'

type HeldCardsProps = {
  cards: readonly { rank: Rank; suit: SuitLetter }[]
  /** Angle between two neighbouring cards, in degrees. */
  spread?: number
  width?: number
}

const REACH = 226

/** A hand of cards, held as a fan. */
export function HeldCards({ cards, spread = 11, width = 92 }: HeldCardsProps) {
  return (
    <g>
      {cards.map(({ rank, suit }, place) => {
        const turn = (place - (cards.length - 1) / 2) * spread
        const angle = (turn * Math.PI) / 180
        return (
          <LaidCard
            key={rank + suit}
            rank={rank}
            suit={suit}
            width={width}
            x={160 + REACH * Math.sin(angle)}
            y={322 - REACH * Math.cos(angle)}
            turn={turn}
          />
        )
      })}
    </g>
  )
}
