import { onSignOut } from '../../accounts/session/authStore'
import type { BotTier } from '../../engine/rules/botNames'
import type { MatchOutcome } from '../../engine/rules/lifelines'
import type { Team } from '../../engine/rules/seats'

export interface KestaniTeamRecord {
  readonly name: string
  readonly players: readonly string[]
  /**
   * Shows whether the team has won the match: the number of hands played for the team with more life points, otherwise
   * 0. The hands that each team has won are listed in `hands`.
   */
  readonly score: number
}

export interface KestaniHandRecord {
  /** The number of the hand, starting at 1. */
  readonly n: number
  readonly bidder: string
  readonly bid: number
  readonly trumpSuit: '♠' | '♥' | '♦' | '♣'
  readonly trumpRevealed: boolean
  /** A line about the result of the bid. */
  readonly meta: string
  /**
   * The points that team A has won, including the point for the last trick. `capturedB` is the rest of the 29 points.
   */
  readonly capturedA: number
  readonly capturedB: number
  readonly winnerTeam: Team
}

export interface KestaniMatchSummaryEnvelope {
  readonly outcome: MatchOutcome
  readonly teamA: KestaniTeamRecord
  readonly teamB: KestaniTeamRecord
  readonly hands: readonly KestaniHandRecord[]
  readonly mvp: {
    readonly player: string
    readonly team: Team
    /** The card points in the tricks that this player won. */
    readonly pointsCaptured: number
    /** The number of hands in which this player won the bidding. */
    readonly bidsWon: number
  }
  readonly finalLifePoints: Readonly<Record<Team, number>>
  /** The id of the match, with which its reward is claimed; null for a guest. */
  readonly matchId: string | null
  /**
   * The account that played the match. Only this account gets the reward, even if another one signs in while the
   * summary is open.
   */
  readonly userId?: string | null
  readonly localOutcome?: MatchOutcome
  /** The chosen strength of the bots, which a rematch keeps. */
  readonly tier?: BotTier
}

declare global {
  interface Window {
    __kestani29_match_summary_v1?: KestaniMatchSummaryEnvelope | null
  }
}

/**
 * Passes the result of a match to the summary page. The result is kept in memory, because the summary opens without
 * loading a new page.
 */
export function stageKestaniMatchSummary(envelope: KestaniMatchSummaryEnvelope): void {
  if (typeof window !== 'undefined') window.__kestani29_match_summary_v1 = envelope
}

/** After signing out, the next user of the device must not see this player's match. */
onSignOut(() => {
  if (typeof window !== 'undefined') window.__kestani29_match_summary_v1 = null
})

/** Returns the result of the last match and deletes it. Returns null after a reload. */
export function takeKestaniMatchSummary(): KestaniMatchSummaryEnvelope | null {
  if (typeof window === 'undefined') return null
  const envelope = window.__kestani29_match_summary_v1 ?? null
  if (envelope) window.__kestani29_match_summary_v1 = null
  return envelope
}

/**
 * Returns the fields with which the reward of a match is claimed. Used by the table and by the summary page, which must
 * send the same values.
 */
export function kestaniRewardReport({
  matchId,
  hands,
  outcome,
  localOutcome,
}: Pick<KestaniMatchSummaryEnvelope, 'matchId' | 'hands' | 'outcome' | 'localOutcome'>) {
  return {
    matchId,
    mode: 'quickplay',
    outcome: localOutcome ?? outcome,
    matchType: 'completed',
    handsPlayed: hands.length,
  } as const
}
