import type { BotTier } from '../../engine/rules/botNames'
import type { BID_SOURCE } from '../rules/bids'
import type { Card, Suit } from '../rules/cards'
import type { KestaniLifePoints } from '../rules/lifePoints'
import type { SeatId, TEAM_ID, Team } from '../rules/seats'
import type { CertifiedTrick, TRUMP_MODE, TrumpState } from '../rules/tricks'

/** Every state that the match comes to rest in; it passes through the two deals within one step. */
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
  /** Sorted. */
  readonly hand: readonly Card[]
  readonly hasPassedThisAuction: boolean
}

export interface KestaniBid {
  readonly bidder: SeatId
  readonly teamId: TEAM_ID
  readonly value: number
  /** The auction in which it was made. */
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
  /** Decides every deal of the match. */
  readonly matchSeed: number
  /** From 0. */
  readonly handIndex: number
  readonly dealer: SeatId
  readonly players: readonly KestaniPlayer[]
  readonly currentBid: KestaniBid | null
  /** The auction that is running, or was last. */
  readonly bidPhase: BID_SOURCE
  readonly activeBidder: SeatId | null
  readonly trump: TrumpState | null
  /** Its suit is trump; it stays in the bidder's hand. */
  readonly trumpCard: Card | null
  readonly currentTrick: CertifiedTrick | null
  readonly completedTricks: readonly CertifiedTrick[]
  /** In the order of the completed tricks. */
  readonly trickWinners: readonly SeatId[]
  readonly currentLeaderSeat: SeatId
  /** Life points. */
  readonly matchPoints: KestaniLifePoints
  /** Kept into the next hand. */
  readonly lastHandResult: KestaniHandResult | null
  readonly matchWinnerTeam: Team | null
  readonly humanSeat: SeatId
  /** How many deals of this hand do not count; it selects the next one. */
  readonly invalidHandStreak: number
}

export const playerAt = ({ players }: Pick<KestaniMatchState, 'players'>, seat: SeatId): KestaniPlayer | undefined =>
  players.find((player) => player.seat === seat)

export const handAt = (state: Pick<KestaniMatchState, 'players'>, seat: SeatId): readonly Card[] =>
  playerAt(state, seat)?.hand ?? []
