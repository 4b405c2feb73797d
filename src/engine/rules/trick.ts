import type { Card, Suit } from './cards'
import type { SeatId } from './seats'

export type TRUMP_MODE = 'OPEN' | 'HIDDEN'

export interface TrumpState {
  /** The seat that won the bidding and chose the trump. */
  readonly owner: SeatId
  readonly suit: Suit
  readonly mode: TRUMP_MODE
  /** Known to all: chosen open, or opened in play. */
  readonly revealed: boolean
}

/** How a played card lies: face up, face down and not shown to be a trump, or face down and known to be one. */
export type CARD_VISIBILITY = 'VISIBLE' | 'CLOSED_UNREVEALED' | 'CLOSED_REVEALED'

export interface PlayedCard {
  readonly playerId: SeatId
  readonly card: Card
  readonly visibility: CARD_VISIBILITY
}

export interface CertifiedTrick {
  /** 1 to 8. */
  readonly trickNumber: number
  readonly leader: SeatId
  /** None while the trick is empty. */
  readonly ledSuit?: Suit
  readonly trump: TrumpState
  /** In play order. */
  readonly playedCards: readonly PlayedCard[]
}

/** One play of a match on the device. */
export interface TrickPlay {
  readonly card: Card
  readonly player: SeatId
  /** Played face down. */
  readonly closed: boolean
}
