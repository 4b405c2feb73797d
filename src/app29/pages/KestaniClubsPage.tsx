import * as v from 'valibot'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { backendOrUndefined } from '../../shell/backend/backend'
import { readRows } from '../../shell/backend/procedure'
import { type CallState, useBackendCall } from '../../shell/backend/useBackendCall'
import { Chip } from '../../shell/controls/Card'
import { KESTANI_CLUB_CARDS } from '../clubs/clubCards'
import { KestaniHubCardGrid } from '../frame/KestaniHubCardGrid'
import { LiveList } from '../frame/LiveList'

const clubRow = v.object({
  id: v.string(),
  slug: v.string(),
  name: v.string(),
  motto: v.nullish(v.string()),
  member_count: v.number(),
  max_members: v.number(),
})
type KestaniClubRow = v.InferOutput<typeof clubRow>

const MAX_ROWS = 12

const fetchLargestClubs = () =>
  readRows(
    backendOrUndefined()
      ?.from('clubs')
      .select('id, slug, name, motto, member_count, max_members, language_code, join_policy')
      .order('member_count', { ascending: false })
      .limit(MAX_ROWS),
    v.array(clubRow),
  )

function introText(clubs: CallState<readonly KestaniClubRow[]>): string {
  if (clubs.kind === 'loading') return 'Looking for clubs…'
  if (clubs.kind !== 'ready') return 'The clubs of both games, the largest first.'
  const count = clubs.value.length
  if (count === 0) return 'Kestani 29 clubs are open — be the first to raise a Revoze banner.'
  // If the list is full, the total number of clubs is unknown.
  const countText = count === MAX_ROWS ? `The ${count} largest clubs` : `${count} active club${count === 1 ? '' : 's'}`
  return `${countText} · platform-wide social graph.`
}

/** The largest clubs of both products, above the planned club features. */
export function KestaniClubsPage() {
  const clubs = useBackendCall('largest clubs', fetchLargestClubs)
  return (
    <KestaniHubFrame page="clubs">
      <KestaniHubCardGrid
        code="cl"
        page="clubs"
        title="Kestani 29 Clubs"
        bengali="কেস্তানি ২৯ — মেহফিল বৃত্ত"
        copy={introText(clubs)}
        isWaiting={clubs.kind === 'loading'}
        cards={KESTANI_CLUB_CARDS}
        liveContent={
          <LiveList code="cl" title="Active Clubs" call={clubs}>
            {({ id, slug, name, motto, member_count, max_members }) => (
              <li key={id} data-testid={`kestani29-cl-live-${slug}`}>
                <span className="k29-live-name">
                  <strong translate="no">{name}</strong>
                  {motto && <small>{motto}</small>}
                </span>
                <Chip tone="gold">
                  {member_count} / {max_members}
                </Chip>
              </li>
            )}
          </LiveList>
        }
      />
    </KestaniHubFrame>
  )
}
