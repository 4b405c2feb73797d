import type { Card, Suit } from '../rules/cards'
import type { SeatId, TEAM_ID } from '../rules/seats'
import type { TRUMP_MODE } from '../rules/trick'
import type { ROOM_PHASE } from '../wire/roomSnapshots'

export interface BidRecord {
  readonly playerId: SeatId
  readonly teamId: TEAM_ID
  /** The value of the highest bid; 0 if there is none. */
  readonly value: number
}

export interface BotPlayedCard {
  readonly playerId: SeatId
  /** Null for a face-down card that this bot has not seen. */
  readonly card: Card | null
  /** True for a face-down card, unless it turned out to be a trump. Such a card cannot win. */
  readonly closed?: boolean
  /** True for the hidden trump card. All players are told when its owner plays it, but not yet which suit it has. */
  readonly opensTrump?: boolean
}

export interface BotTrick {
  /** Counted from 1. */
  readonly trickNumber: number
  readonly leader: SeatId
  /** The seat that has to play. Set for the current trick only. */
  readonly turn?: SeatId
  /** In play order. */
  readonly playedCards: readonly BotPlayedCard[]
}

/** Everything that a bot may know when it decides. Each decision gets a new view with copies of the cards. */
export interface BotView {
  readonly phase: ROOM_PHASE
  readonly selfPlayerId: SeatId
  readonly selfTeam: TEAM_ID
  /** The bot's cards. Their order matters, because bots choose the first of several equally good cards. */
  readonly hand: readonly Card[]
  readonly dealer: SeatId
  readonly firstAsker: SeatId
  readonly currentAsker: SeatId
  /** The highest bid so far. */
  readonly currentBid?: BidRecord
  readonly finalBidder?: SeatId
  readonly finalBidValue?: number
  readonly finalBidTeam?: TEAM_ID
  readonly trumpOwner?: SeatId
  readonly trumpMode?: TRUMP_MODE
  readonly trumpRevealed: boolean
  /** Set only once the trump suit is revealed. */
  readonly trumpSuit?: Suit
  /** The hidden trump card. Set only in the view of its owner. */
  readonly closedTrumpCard?: Card
  /**
   * The current trick. Before the first card of the hand, `leader` is the seat that has to decide and `playedCards` is
   * empty.
   */
  readonly currentTrick: BotTrick
  /** Number of completed tricks, from 0 to 8. */
  readonly completedTrickCount: number
  readonly completedTricks: readonly BotTrick[]
  /** Number of lifelines that each team has left. */
  readonly matchScore: Readonly<Record<TEAM_ID, number>>
}
