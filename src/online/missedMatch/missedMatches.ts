import * as v from 'valibot'
import { isSamePlayer } from '../../accounts/session/playerIdentity'
import { progressionActions } from '../../economy/progression/progressionActions'
import { claimMatchReward, isMatchClaimed } from '../../economy/rewards/matchRewardClaims'
import { type MatchOutcome, matchOutcome } from '../../engine/rules/lifelines'
import { SEATS, TEAM_OF_SEAT } from '../../engine/rules/seats'
import { callProcedure } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { withLock } from '../../shell/storage/withLock'
import { recordMatchEnd } from '../../table/records/recordMatchEnd'

const matchSchema = v.object({
  match_id: v.string(),
  seat_id: v.picklist(SEATS),
  hands_played: v.number(),
  lifelines_a: v.number(),
  lifelines_b: v.number(),
  /** Missing in records of earlier versions. */
  finished_at: v.fallback(v.optional(v.string()), undefined),
})
/** A match at a private table, as stored by the backend. */
export type MissedMatch = v.InferOutput<typeof matchSchema>

/** Matches whose end the player missed. A match is removed when the player closes its result. */
export const missedMatches = createLocalRecord<readonly MissedMatch[]>({
  key: 'velmora304.missedMatches.v1',
  schema: v.array(matchSchema),
  initial: () => [],
})

export const outcomeOf = ({ seat_id, lifelines_a, lifelines_b }: MissedMatch): MatchOutcome =>
  matchOutcome({ A: lifelines_a, B: lifelines_b }, TEAM_OF_SEAT[seat_id])

/** Counts a match for missions and the season pass. Returns false if this device has already counted the match. */
export function countPrivateMatch(matchId: string, outcome: MatchOutcome, handsPlayed: number): boolean {
  let isNew = false
  progressionActions.applyMatchEnd(outcome === 'win' ? 'win' : 'loss', {
    mode: 'private',
    matchType: 'completed',
    authState: 'signed',
    matchId,
    handsPlayed,
    tierIdOverride: null,
    onResult: () => {
      isNew = true
    },
  })
  return isNew
}

/**
 * Claims the rewards of matches whose end the player missed, adds them to the player's history, and stores the results
 * to show them. Only one tab at a time does this, so that each match counts once. If there are any, `prepare`
 * runs first.
 */
export async function collectMissedMatches(userId: string, prepare?: () => Promise<unknown>): Promise<void> {
  if (isFeatureEnabled('economy_phase2')) await withLock('velmora304.missedMatches', () => collect(userId, prepare))
}

async function collect(userId: string, prepare?: () => Promise<unknown>): Promise<void> {
  const result = await callProcedure('get_my_unclaimed_matches_v1', {}, v.array(matchSchema), { resultShape: 'whole' })
  if (!result.ok) return
  if (result.value.length > 0) await prepare?.()
  if (!isSamePlayer(userId)) return
  for (const match of result.value) {
    const { match_id: matchId, hands_played: handsPlayed } = match
    if (isMatchClaimed(userId, matchId)) continue
    const outcome = outcomeOf(match)
    if (countPrivateMatch(matchId, outcome, handsPlayed)) {
      const { seat_id: seat, lifelines_a: A, lifelines_b: B, finished_at: finishedAt } = match
      const endedAt = finishedAt && new Date(finishedAt).toISOString()
      recordMatchEnd('velmora304', { A, B }, TEAM_OF_SEAT[seat], 'private', matchId, endedAt)
      missedMatches.update((matches) => [...matches, match])
    }
    claimMatchReward(userId, { matchId, mode: 'private', outcome, matchType: 'completed', handsPlayed })
  }
}
