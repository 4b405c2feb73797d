import * as v from 'valibot'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

const standing = v.object({ rank: v.nullable(v.object({ rating: v.number() })) })

/**
 * Returns the player's rating on the ranked ladder, or `first` for guests and before the first ranked match. `null`
 * until it is loaded.
 */
export function useLadderRating(who: WhoPlays, first: number): number | null {
  const call = useBackendCall(memberId(who), () => callProcedure('get_my_rank_v1', {}, standing))
  if (who.kind === 'guest') return first
  return call.kind === 'ready' ? (call.value.rank?.rating ?? first) : null
}
