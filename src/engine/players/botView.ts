import type { Card, Suit } from '../rules/cards'
import type { SeatId, TEAM_ID } from '../rules/seats'
import type { TRUMP_MODE } from '../rules/trick'
import type { ROOM_PHASE } from '../wire/roomSnapshots'

export interface BidRecord {
  readonly playerId: SeatId
  readonly teamId: TEAM_ID
  /** 0 counts as no bid. */
  readonly value: number
}

export interface BotPlayedCard {
  readonly playerId: SeatId
  /** Given for face-down cards, too. */
  readonly card: Card
  readonly closed?: boolean
}

export interface BotTrick {
  /** From 1. */
  readonly trickNumber: number
  readonly leader: SeatId
  /** The deciding seat; current trick only. */
  readonly turn?: SeatId
  /** In play order. */
  readonly playedCards: readonly BotPlayedCard[]
}

/** All that a computer player may know when it decides. Built afresh for every decision, from copies. */
export interface BotView {
  readonly phase: ROOM_PHASE
  readonly selfPlayerId: SeatId
  readonly selfTeam: TEAM_ID
  /** In the seat's own order: several ties go to the card met first. */
  readonly hand: readonly Card[]
  readonly dealer: SeatId
  readonly firstAsker: SeatId
  readonly currentAsker: SeatId
  /** The latest call or counter once the high ask has one, before that the first-phase bid. */
  readonly currentBid?: BidRecord
  readonly finalBidder?: SeatId
  readonly finalBidValue?: number
  readonly finalBidTeam?: TEAM_ID
  readonly trumpOwner?: SeatId
  readonly trumpMode?: TRUMP_MODE
  readonly trumpRevealed: boolean
  /** Given only while the trump is revealed. */
  readonly trumpSuit?: Suit
  /** Given only to its owner, and only while the trump is hidden. */
  readonly closedTrumpCard?: Card
  /** Before its first card, led by the deciding seat with no plays. */
  readonly currentTrick: BotTrick
  /** 0 to 8. */
  readonly completedTrickCount: number
  readonly completedTricks: readonly BotTrick[]
  /** Each team's lifelines. */
  readonly matchScore: Readonly<Record<TEAM_ID, number>>
}
