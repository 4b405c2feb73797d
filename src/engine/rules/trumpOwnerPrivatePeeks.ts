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
 * Once a trick is complete and the trump still hidden, its owner may look at the others' face-down cards, which cannot
 * be trumps.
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
