import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

const standing = v.object({ rank: v.nullable(v.object({ rating: v.number() })) })

/** What the ranked ladder says of a member; before the first ranked match, and of guests, where everybody begins. */
export function useLadderRating(memberId: string | null, first: number): number | null {
  const call = useBackendCall(memberId, () => callProcedure('get_my_rank_v1', {}, standing))
  if (memberId === null) return first
  return call.kind === 'ready' ? (call.value.rank?.rating ?? first) : null
}
