import * as v from 'valibot'
import { callProcedure, type ProcedureResult } from '../../shell/backend/procedure'

const amount = v.fallback(v.number(), 0)
const grantSchema = v.pipe(
  v.object({
    match_id: v.fallback(v.nullable(v.string()), null),
    reason_code: v.string(),
    coins_awarded: amount,
    xp_awarded: amount,
    trophies_delta: amount,
    coins_balance: amount,
    xp_total: amount,
    trophies_balance: amount,
    awarded_at: v.fallback(v.nullable(v.string()), null),
  }),
  v.transform((row) => ({
    matchId: row.match_id,
    /** `GRANTED`, `ALREADY_GRANTED`, or the reason for no payout. */
    reasonCode: row.reason_code,
    coinsAwarded: row.coins_awarded,
    xpAwarded: row.xp_awarded,
    trophiesDelta: row.trophies_delta,
    coinsBalance: row.coins_balance,
    xpTotal: row.xp_total,
    trophiesBalance: row.trophies_balance,
    awardedAt: row.awarded_at,
  })),
)

export type MatchRewardSnapshot = v.InferOutput<typeof grantSchema>

export type MatchReport = {
  readonly matchId: string
  readonly mode: string
  readonly outcome: 'win' | 'loss' | 'draw'
  readonly matchType: string
  readonly handsPlayed: number
  readonly tableTier?: string
}

/**
 * Requests the reward of a match for the signed-in player. The server pays each match only once, and then returns the
 * same amounts again.
 */
export function grantMatchReward(match: MatchReport): Promise<ProcedureResult<MatchRewardSnapshot>> {
  const args = {
    p_match_id: match.matchId,
    p_mode: match.mode,
    p_outcome: match.outcome,
    p_match_type: match.matchType,
    p_hands_played: match.handsPlayed,
  }
  return match.tableTier
    ? callProcedure('grant_match_reward_v2', { ...args, p_table_tier: match.tableTier }, grantSchema)
    : callProcedure('grant_match_reward_v1', args, grantSchema)
}

/**
 * Adds a paid match to the player's statistics, where each match counts only once. A draw is reported as `no_show`,
 * because the procedure has no value for it.
 */
export function recordPlayerStats({ matchId, outcome, handsPlayed }: MatchReport): Promise<ProcedureResult<object>> {
  const args = {
    p_match_id: matchId,
    p_outcome: outcome === 'draw' ? 'no_show' : outcome,
    p_hands_played: Math.max(0, Math.floor(handsPlayed)),
    p_card_points_for: 0,
    p_card_points_against: 0,
  }
  return callProcedure('record_player_stats_v1', args, v.looseObject({}))
}

/**
 * Codes with which a procedure rejects the request itself. All other codes come from the database or the services in
 * front of it, for example while it is locked, read-only, overloaded, restarting or being updated.
 */
const FINAL_ERROR_CODE = /^(22...|23...|P0...)$/

/** Whether the request failed for a temporary reason and should be retried. */
export function isRetryable(result: ProcedureResult<unknown>): boolean {
  if (result.ok) return false
  const { reason, error } = result
  return (
    reason === 'network' || reason === 'missing' || (reason === 'refused' && !FINAL_ERROR_CODE.test(error.code ?? ''))
  )
}
