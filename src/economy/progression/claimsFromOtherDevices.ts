import * as v from 'valibot'
import { currentIdentity, isSamePlayer, signedInUserId } from '../../accounts/session/playerIdentity'
import { callProcedure } from '../../shell/backend/procedure'
import { withTimeout } from '../../shell/backend/withTimeout'
import { localDateIso } from './localDates'
import { rollMissionDay } from './missionProgress'
import { loadProgressionState, saveProgressionState } from './progressionRecord'
import type { ProgressionState } from './progressionState'

/** Timeout for loading the account's claims. After a timeout, only the claims stored on the device are used. */
const TIMEOUT_MS = 4000

const union = <T>(own: readonly T[], added: readonly T[]): readonly T[] => [...new Set([...own, ...added])]

/**
 * Adds claims made on other devices to the device's record. Examples of claims: "mission/2026-03-02/win_one_match",
 * "season/s1/free/7".
 */
export function mergeClaims(state: ProgressionState, claims: readonly string[], today: string): ProgressionState {
  const claimsAfterPrefix = (prefix: string) =>
    claims.flatMap((claim) => (claim.startsWith(prefix) ? [claim.slice(prefix.length)] : []))
  const missions = claimsAfterPrefix(`mission/${today}/`)
  const season = state.battlePassState
  const tiers = (track: string) => claimsAfterPrefix(`season/${season.seasonId}/${track}/`).map(Number)
  const stateOfToday = missions.length > 0 ? rollMissionDay(state, today) : state
  return {
    ...stateOfToday,
    claimedDailyMissions: union(stateOfToday.claimedDailyMissions, missions),
    battlePassState: {
      ...season,
      freeClaimedTiers: union(season.freeClaimedTiers, tiers('free')),
      premiumClaimedTiers: union(season.premiumClaimedTiers, tiers('premium')),
    },
  }
}

/** Loads the claims that the player has made on other devices. Guests have none. */
export async function importClaims(): Promise<void> {
  const userId = signedInUserId(currentIdentity())
  if (!userId) return
  const request = callProcedure('get_my_progress_claims_v1', {}, v.object({ claims: v.array(v.string()) }))
  const response = await withTimeout(TIMEOUT_MS, request).catch(() => null)
  if (!response?.ok || !isSamePlayer(userId)) return
  const state = loadProgressionState()
  const next = mergeClaims(state, response.value.claims, localDateIso())
  if (JSON.stringify(next) !== JSON.stringify(state)) saveProgressionState(next)
}
