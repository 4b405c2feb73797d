import type { Card, Suit } from './cards'
import type { SeatId } from './seats'

export type TRUMP_MODE = 'OPEN' | 'HIDDEN'

export interface TrumpState {
  /** The seat that won the bidding and chose the trump card. */
  readonly owner: SeatId
  readonly suit: Suit
  readonly mode: TRUMP_MODE
  /** Whether all players know the trump suit, because the trump card was shown from the start or revealed in play. */
  readonly revealed: boolean
}

/** A played card is face up, face down, or face down and known to be a trump. */
export type CARD_VISIBILITY = 'VISIBLE' | 'CLOSED_UNREVEALED' | 'CLOSED_REVEALED'

export interface PlayedCard {
  readonly playerId: SeatId
  readonly card: Card
  readonly visibility: CARD_VISIBILITY
}

export interface CertifiedTrick {
  /** Counted from 1 to 8. */
  readonly trickNumber: number
  readonly leader: SeatId
  /** The suit of the first card. Not set while the trick is empty. */
  readonly ledSuit?: Suit
  readonly trump: TrumpState
  /** The played cards, in play order. */
  readonly playedCards: readonly PlayedCard[]
}

/** A card played in a match on the device. */
export interface TrickPlay {
  readonly card: Card
  readonly player: SeatId
  /** True if the card was played face down. */
  readonly closed: boolean
}
