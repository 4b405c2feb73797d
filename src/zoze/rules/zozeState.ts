import type { ZozeCard, ZozeSuit } from './zozeCards'
import type { ZozeSeat, ZozeTeamId } from './zozeSeats'

export interface ZozeSitter {
  readonly seat: ZozeSeat
  readonly displayName: string
  readonly isBot: boolean
  readonly botTier?: string
}

export interface ZozePlayer extends ZozeSitter {
  readonly teamId: ZozeTeamId
  /** Always sorted. */
  readonly hand: readonly ZozeCard[]
}

export interface ZozePlayedCard {
  readonly seat: ZozeSeat
  readonly teamId: ZozeTeamId
  readonly card: ZozeCard
}

export interface ZozeTrick {
  /** Says nothing until a card lies there. */
  readonly ledSuit: ZozeSuit
  readonly playedCards: readonly ZozePlayedCard[]
  readonly leaderSeat: ZozeSeat
}

export interface ClosedZozeTrick extends ZozeTrick {
  readonly winnerSeat: ZozeSeat
  readonly winnerTeamId: ZozeTeamId
  /** Within its dast, from 0. */
  readonly trickIndex: number
}

export type ZozePhase = 'AWAITING_ZOZE_DECLARATION' | 'PLAYING' | 'DAST_RESOLUTION' | 'MATCH_OVER'

export type ZozeCount = Readonly<Record<ZozeTeamId, number>>

export interface ZozeDastResult {
  readonly dastIndex: number
  readonly hakemSeat: ZozeSeat
  readonly hakemTeamId: ZozeTeamId
  readonly zozeSuit: ZozeSuit
  readonly tricksWonByTeam: ZozeCount
  readonly winningTeamId: ZozeTeamId
  /** Seven tricks to none, which count twice. */
  readonly isKot: boolean
  readonly dastValue: 1 | 2
}

/** A match of Zoze as it stands: a dast is one deal, its hakem the player who names the zoze, the trump. */
export interface ZozeMatchState {
  readonly phase: ZozePhase
  /** Every deal of the match follows from it. */
  readonly matchSeed: number
  readonly dastIndex: number
  readonly hakemSeat: ZozeSeat
  readonly zozeSuit: ZozeSuit | null
  readonly players: readonly ZozePlayer[]
  readonly currentLeaderSeat: ZozeSeat
  readonly currentTrick: ZozeTrick | null
  /** Those of this dast. */
  readonly completedTricks: readonly ClosedZozeTrick[]
  readonly tricksWonInDast: ZozeCount
  /** Points: a kot adds two. */
  readonly dastsWonInMatch: ZozeCount
  readonly completedDasts: readonly ZozeDastResult[]
  readonly matchWinnerTeamId: ZozeTeamId | null
  /** The page reads it, no rule does. */
  readonly humanSeat: ZozeSeat
}
