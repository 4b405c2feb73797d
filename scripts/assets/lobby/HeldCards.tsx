/*
 * Places cards on a circle around the point (160, 322), each turned by its own angle on that
 * circle, so that all point away from one pivot below the hand.
 */
import type { SuitLetter } from '../../../src/cardart/suitLetters'
import type { Rank } from '../../../src/engine/rules/cards'
import { LaidCard } from './SingleCard'

type HeldCardsProps = {
  cards: readonly { rank: Rank; suit: SuitLetter }[]
  /** Angle between two neighbouring cards, in degrees. */
  spread?: number
  width?: number
}

const FAN_RADIUS = 226

/** A hand of cards, held as a fan. */
export function HeldCards({ cards, spread = 11, width = 92 }: HeldCardsProps) {
  return (
    <g>
      {cards.map(({ rank, suit }, index) => {
        // Symmetric around zero: five cards at spread 11 get -22, -11, 0, 11 and 22 degrees; the
        // middle one lies at (160, 96).
        const degrees = (index - (cards.length - 1) / 2) * spread
        const radians = (degrees * Math.PI) / 180
        return (
          <LaidCard
            key={rank + suit}
            rank={rank}
            suit={suit}
            width={width}
            x={160 + FAN_RADIUS * Math.sin(radians)}
            y={322 - FAN_RADIUS * Math.cos(radians)}
            turn={degrees}
          />
        )
      })}
    </g>
  )
}
