import * as v from 'valibot'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { callProcedure } from '../../shell/backend/procedure'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { Chip } from '../../shell/controls/Card'

const standing = v.nullish(v.object({ rank: v.nullish(v.object({ rank: v.nullish(v.number()) })) }))

/** The place on the ranked ladder, as its own page tells it. */
export function RankPill({ who }: { who: WhoPlays }) {
  const answer = useBackendCall(memberId(who), () => callProcedure('get_my_rank_v1', {}, standing))
  const place = answer.kind === 'ready' ? answer.value?.rank?.rank : null
  const isUnknown = who.kind === 'unknown' || answer.kind === 'loading' || answer.kind === 'failed'
  return (
    // Keeps its room until it is known who plays and the ladder has answered, so that nobody reads what may be untrue.
    <Chip data-testid="player-dock-rank" data-waiting={isUnknown || undefined}>
      ⭐ {place ? `Rank #${place}` : 'Unranked'}
    </Chip>
  )
}
