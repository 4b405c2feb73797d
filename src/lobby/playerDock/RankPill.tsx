import * as v from 'valibot'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { Chip } from '../../shell/controls/Card'

const rankResponse = v.nullish(v.object({ rank: v.nullish(v.object({ rank: v.nullish(v.number()) })) }))

/** The player's rank on the ranked ladder, as shown on the ladder's page. */
export function RankPill({ identity }: { identity: PlayerIdentity }) {
  const result = useBackendCall(signedInUserId(identity), () => callProcedure('get_my_rank_v1', {}, rankResponse))
  const rank = result.kind === 'ready' ? result.value?.rank?.rank : null
  const isUnknown = identity.kind === 'unknown' || result.kind === 'loading' || result.kind === 'failed'
  return (
    // The label is invisible until the rank is loaded, but already takes up its space.
    <Chip data-testid="player-dock-rank" data-waiting={isUnknown || undefined}>
      ⭐ {rank ? `Rank #${rank}` : 'Unranked'}
    </Chip>
  )
}
