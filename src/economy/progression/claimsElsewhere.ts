import * as v from 'valibot'
import { memberId, whoPlays } from '../../accounts/session/whoPlays'
import { answerWithin } from '../../shell/backend/answerWithin'
import { callProcedure } from '../../shell/backend/procedure'
import { localDateIso } from './localDates'
import { rollMissionDay } from './missionProgress'
import { loadProgressionState, saveProgressionState } from './progressionRecord'
import type { ProgressionState } from './progressionState'

/** Timeout for loading the account's claims. After a timeout, only the claims stored on the device are used. */
const PATIENCE_MS = 4000

const union = <T>(own: readonly T[], others: readonly T[]): readonly T[] => [...new Set([...own, ...others])]

/**
 * Adds claims made on other devices to the device's record. Examples of claims: "mission/2026-03-02/win_one_match",
 * "season/s1/free/7".
 */
export function withClaims(state: ProgressionState, claims: readonly string[], today: string): ProgressionState {
  const endsAfter = (start: string) =>
    claims.flatMap((claim) => (claim.startsWith(start) ? [claim.slice(start.length)] : []))
  const missions = endsAfter(`mission/${today}/`)
  const season = state.battlePassState
  const tiers = (track: string) => endsAfter(`season/${season.seasonId}/${track}/`).map(Number)
  const rolled = missions.length > 0 ? rollMissionDay(state, today) : state
  return {
    ...rolled,
    claimedDailyMissions: union(rolled.claimedDailyMissions, missions),
    battlePassState: {
      ...season,
      freeClaimedTiers: union(season.freeClaimedTiers, tiers('free')),
      premiumClaimedTiers: union(season.premiumClaimedTiers, tiers('premium')),
    },
  }
}

/** Loads the claims that the player has made on other devices. Guests have none. */
export async function takeOverClaims(): Promise<void> {
  const userId = memberId(whoPlays())
  if (!userId) return
  const answer = callProcedure('get_my_progress_claims_v1', {}, v.object({ claims: v.array(v.string()) }))
  const told = await answerWithin(PATIENCE_MS, answer).catch(() => null)
  // Another player may have signed in since the request.
  if (!told?.ok || memberId(whoPlays()) !== userId) return
  const state = loadProgressionState()
  const next = withClaims(state, told.value.claims, localDateIso())
  if (JSON.stringify(next) !== JSON.stringify(state)) saveProgressionState(next)
}
