import * as v from 'valibot'
import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { reportBeforeLoading } from '../../game29/handOff/finishedMatches'
import { backendOrUndefined } from '../../shell/backend/backend'
import { readRows } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { kestaniRankOf } from './ladder'

const statsRow = v.object({
  total_matches: v.number(),
  total_wins: v.number(),
  total_hands_played: v.number(),
  rating_mu: v.number(),
  rating_sigma: v.number(),
})

/** Loads the player's rank. No filter is needed, because row-level security hides the data of other players. */
async function fetchOwnRank() {
  await reportBeforeLoading()
  const result = await readRows(
    backendOrUndefined()
      ?.from('kestani29_user_stats')
      .select('total_matches, total_wins, total_hands_played, rating_mu, rating_sigma')
      .limit(1),
    v.array(statsRow),
  )
  return result.ok ? { ok: true as const, value: kestaniRankOf(result.value[0] ?? null) } : result
}

/** Returns the rank of the signed-in player. Guests have no rank, so no request is sent for them. */
export const useOwnRank = () => useBackendCall(signedInUserId(useIdentity()), fetchOwnRank)
