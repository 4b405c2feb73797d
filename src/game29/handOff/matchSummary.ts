import { onSignOut } from '../../accounts/session/useAuth'
import type { BotTier } from '../../engine/rules/botNames'
import type { MatchOutcome } from '../../engine/rules/lifelines'
import type { Team } from '../../engine/rules/seats'

export interface KestaniTeamRecord {
  readonly name: string
  readonly players: readonly string[]
  /** The number of hands for the side that ended with more life points, else 0; hands won are counted from `hands`. */
  readonly score: number
}

export interface KestaniHandRecord {
  /** From 1. */
  readonly n: number
  readonly bidder: string
  readonly bid: number
  readonly trumpSuit: '♠' | '♥' | '♦' | '♣'
  readonly trumpRevealed: boolean
  /** One line on how the bid fared. */
  readonly meta: string
  /** With the point of the last trick: both add up to 29. */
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
    /** Card points in the tricks that this player took. */
    readonly pointsCaptured: number
    /** Hands that this player bid. */
    readonly bidsWon: number
  }
  readonly finalLifePoints: Readonly<Record<Team, number>>
  /** What the reward is paid for; none for a guest. */
  readonly matchId: string | null
  /** The account that played. It alone is paid, whoever signs in while the summary is open. */
  readonly userId?: string | null
  readonly localOutcome?: MatchOutcome
  /** The strength that was asked of the computer players; a rematch has the same. */
  readonly tier?: BotTier
}

declare global {
  interface Window {
    __kestani29_match_summary_v1?: KestaniMatchSummaryEnvelope | null
  }
}

/** Leaves the outcome of a match for the summary page, which follows without a page load. */
export function stageKestaniMatchSummary(envelope: KestaniMatchSummaryEnvelope): void {
  if (typeof window !== 'undefined') window.__kestani29_match_summary_v1 = envelope
}

/** The next person at the device has played nothing yet. */
onSignOut(() => {
  if (typeof window !== 'undefined') window.__kestani29_match_summary_v1 = null
})

/** Gives it once: a reloaded or later summary finds none. */
export function takeKestaniMatchSummary(): KestaniMatchSummaryEnvelope | null {
  if (typeof window === 'undefined') return null
  const envelope = window.__kestani29_match_summary_v1 ?? null
  if (envelope) window.__kestani29_match_summary_v1 = null
  return envelope
}

/** The reward is claimed at the table and shown in the summary: both ask for the same. */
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
