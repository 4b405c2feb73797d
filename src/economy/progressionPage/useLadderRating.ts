import * as v from 'valibot'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

const standing = v.object({ rank: v.nullable(v.object({ rating: v.number() })) })

/**
 * What the ranked ladder says of a member; before the first ranked match, and of guests, where everybody begins. Null while
 * nobody knows.
 */
export function useLadderRating(who: WhoPlays, first: number): number | null {
  const call = useBackendCall(memberId(who), () => callProcedure('get_my_rank_v1', {}, standing))
  if (who.kind === 'guest') return first
  return call.kind === 'ready' ? (call.value.rank?.rating ?? first) : null
}
