import type { Card, Suit } from './cards'
import type { SeatId } from './seats'
import type { PlayedCard } from './trick'

export interface PrivatePeek {
  readonly playerId: SeatId
  readonly card: Card
}

export interface PrivatePeekInput {
  readonly viewerId: SeatId
  readonly trumpOwnerId?: SeatId | null
  readonly trumpSuit?: Suit | null
  readonly trumpRevealed: boolean
  readonly fourthCardPlayed: boolean
  readonly playedCards: readonly PlayedCard[]
}

/**
 * Returns the face-down cards that the owner of the hidden trump card may see when a trick is complete. None of them is
 * a trump, because face-down trumps of other players are revealed at the end of the trick.
 */
export function trumpOwnerPrivatePeeks(input: PrivatePeekInput): PrivatePeek[] {
  const { viewerId, trumpOwnerId, trumpSuit, trumpRevealed, fourthCardPlayed, playedCards } = input
  if (!trumpOwnerId || viewerId !== trumpOwnerId || !fourthCardPlayed || trumpRevealed || !trumpSuit) return []
  return playedCards
    .filter(
      ({ playerId, card, visibility }) =>
        visibility === 'CLOSED_UNREVEALED' && playerId !== viewerId && card.suit !== trumpSuit,
    )
    .map(({ playerId, card }) => ({ playerId, card: { id: card.id, suit: card.suit, rank: card.rank } }))
}
