import * as v from 'valibot'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { Chip } from '../../shell/controls/Card'

const standing = v.nullish(v.object({ rank: v.nullish(v.object({ rank: v.nullish(v.number()) })) }))

/** The player's rank on the ranked ladder, as shown on the ladder's page. */
export function RankPill({ who }: { who: WhoPlays }) {
  const answer = useBackendCall(memberId(who), () => callProcedure('get_my_rank_v1', {}, standing))
  const place = answer.kind === 'ready' ? answer.value?.rank?.rank : null
  const isUnknown = who.kind === 'unknown' || answer.kind === 'loading' || answer.kind === 'failed'
  return (
    // The chip is invisible until the rank is loaded, but already takes up its space.
    <Chip data-testid="player-dock-rank" data-waiting={isUnknown || undefined}>
      ⭐ {place ? `Rank #${place}` : 'Unranked'}
    </Chip>
  )
}
