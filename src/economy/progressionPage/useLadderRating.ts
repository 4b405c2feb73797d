import * as v from 'valibot'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'

const rankResponseSchema = v.object({ rank: v.nullable(v.object({ rating: v.number() })) })

/**
 * Returns the player's rating on the ranked ladder, or `initialRating` for guests and before the first ranked match.
 * Returns `null` until the rating is loaded.
 */
export function useLadderRating(identity: PlayerIdentity, initialRating: number): number | null {
  const call = useBackendCall(signedInUserId(identity), () => callProcedure('get_my_rank_v1', {}, rankResponseSchema))
  if (identity.kind === 'guest') return initialRating
  return call.kind === 'ready' ? (call.value.rank?.rating ?? initialRating) : null
}
