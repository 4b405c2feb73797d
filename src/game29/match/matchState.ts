import type { BotTier } from '../../engine/rules/botNames'
import type { BID_SOURCE } from '../rules/bids'
import type { Card, Suit } from '../rules/cards'
import type { KestaniLifePoints } from '../rules/lifePoints'
import type { SeatId, TEAM_ID, Team } from '../rules/seats'
import type { CertifiedTrick, TRUMP_MODE, TrumpState } from '../rules/tricks'

/** The phases of a match. The two `DEAL_…` phases exist only during an update and are never rendered. */
export type KestaniPhase =
  | 'DEAL_FIRST_4'
  | 'BIDDING_PHASE_1'
  | 'TRUMP_SELECTION'
  | 'DEAL_REMAINING_4'
  | 'BIDDING_PHASE_2'
  | 'TRUMP_RESELECTION'
  | 'PLAYING'
  | 'HAND_RESOLVED'
  | 'MATCH_OVER'

export interface KestaniPlayer {
  readonly seat: SeatId
  readonly teamId: TEAM_ID
  readonly displayName: string
  readonly isBot: boolean
  readonly botTier?: BotTier
  /** Sorted by suit and rank. */
  readonly hand: readonly Card[]
  readonly hasPassedThisAuction: boolean
}

export interface KestaniBid {
  readonly bidder: SeatId
  readonly teamId: TEAM_ID
  readonly value: number
  /** The auction in which the bid was made. */
  readonly phase: BID_SOURCE
}

export interface KestaniHandResult {
  readonly bidder: SeatId
  readonly bidderTeam: Team
  readonly finalBid: number
  readonly trumpSuit: Suit
  readonly trumpMode: TRUMP_MODE
  readonly bidderTeamPoints: number
  readonly opponentTeamPoints: number
  readonly bidderWon: boolean
  readonly lastTrickWinner: SeatId
  readonly invalidHand: null
}

export interface KestaniMatchState {
  readonly phase: KestaniPhase
  /** The seed that determines every deal of the match. */
  readonly matchSeed: number
  /** Counted from 0. */
  readonly handIndex: number
  readonly dealer: SeatId
  readonly players: readonly KestaniPlayer[]
  readonly currentBid: KestaniBid | null
  /** The auction in progress; after the bidding, the last auction. */
  readonly bidPhase: BID_SOURCE
  readonly activeBidder: SeatId | null
  readonly trump: TrumpState | null
  /** The card that determines the trump suit. It stays in the bidder's hand. */
  readonly trumpCard: Card | null
  readonly currentTrick: CertifiedTrick | null
  readonly completedTricks: readonly CertifiedTrick[]
  /** The winners of `completedTricks`, in the same order. */
  readonly trickWinners: readonly SeatId[]
  readonly currentLeaderSeat: SeatId
  /** Remaining life points of both teams. */
  readonly matchPoints: KestaniLifePoints
  /** The result of the last hand. It is kept during the next hand. */
  readonly lastHandResult: KestaniHandResult | null
  readonly matchWinnerTeam: Team | null
  readonly humanSeat: SeatId
  /** Increases with each invalid deal of this hand, so that the next deal is different. */
  readonly invalidHandStreak: number
}

export const playerAt = ({ players }: Pick<KestaniMatchState, 'players'>, seat: SeatId): KestaniPlayer | undefined =>
  players.find((player) => player.seat === seat)

export const handAt = (state: Pick<KestaniMatchState, 'players'>, seat: SeatId): readonly Card[] =>
  playerAt(state, seat)?.hand ?? []
