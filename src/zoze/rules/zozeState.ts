import type { ZozeCard, ZozeSuit } from './zozeCards'
import type { ZozeSeat, ZozeTeamId } from './zozeSeats'

export interface ZozeSeatedPlayer {
  readonly seat: ZozeSeat
  readonly displayName: string
  readonly isBot: boolean
  readonly botTier?: string
}

export interface ZozePlayer extends ZozeSeatedPlayer {
  readonly teamId: ZozeTeamId
  /** Always sorted by suit and rank. */
  readonly hand: readonly ZozeCard[]
}

export interface ZozePlayedCard {
  readonly seat: ZozeSeat
  readonly teamId: ZozeTeamId
  readonly card: ZozeCard
}

export interface ZozeTrick {
  /** The suit of the first card. Only valid once a card has been played. */
  readonly ledSuit: ZozeSuit
  readonly playedCards: readonly ZozePlayedCard[]
  readonly leaderSeat: ZozeSeat
}

export interface ClosedZozeTrick extends ZozeTrick {
  readonly winnerSeat: ZozeSeat
  readonly winnerTeamId: ZozeTeamId
  /** The position of the trick within its deal, counted from 0. */
  readonly trickIndex: number
}

export type ZozePhase = 'AWAITING_ZOZE_DECLARATION' | 'PLAYING' | 'DAST_RESOLUTION' | 'MATCH_OVER'

export type ZozeTeamCounts = Readonly<Record<ZozeTeamId, number>>

export interface ZozeDastResult {
  readonly dastIndex: number
  readonly hakemSeat: ZozeSeat
  readonly hakemTeamId: ZozeTeamId
  readonly zozeSuit: ZozeSuit
  readonly tricksWonByTeam: ZozeTeamCounts
  readonly winningTeamId: ZozeTeamId
  /** True if the losing team has won no trick. The winning team then gets two points instead of one. */
  readonly isKot: boolean
  readonly dastValue: 1 | 2
}

/**
 * The state of a match of Zoze. A dast is one deal of the cards; the hakem is the player who chooses its trump suit,
 * the zoze.
 */
export interface ZozeMatchState {
  readonly phase: ZozePhase
  /** The seed that determines every deal of the match. */
  readonly matchSeed: number
  readonly dastIndex: number
  readonly hakemSeat: ZozeSeat
  readonly zozeSuit: ZozeSuit | null
  readonly players: readonly ZozePlayer[]
  readonly currentLeaderSeat: ZozeSeat
  readonly currentTrick: ZozeTrick | null
  /** The completed tricks of the current deal. */
  readonly completedTricks: readonly ClosedZozeTrick[]
  readonly tricksWonInDast: ZozeTeamCounts
  /** The points of both teams: one for each deal won, two if the other team has won no trick. */
  readonly dastsWonInMatch: ZozeTeamCounts
  readonly completedDasts: readonly ZozeDastResult[]
  readonly matchWinnerTeamId: ZozeTeamId | null
  /** The seat of the local player. Only the page uses this field; the rules treat all seats the same. */
  readonly humanSeat: ZozeSeat
}
