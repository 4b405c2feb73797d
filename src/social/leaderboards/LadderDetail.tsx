/*
 * Renders one ladder from a finished snapshot: period tabs, then a page with the top three and a
 * page with the rows around the current player. It keeps no state, so period choices and clicked
 * rows go to the parent through callbacks. The rows, the highlighted one and the rank line all
 * look for `OWN_ENTRY_ID`, so the snapshot must use that id for the current player.
 */
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { Banner } from '../../shell/controls/Banner'
import { Tabs } from '../../shell/controls/Tabs'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { OWN_ENTRY_ID } from '../ladder/demoLadder'
import { LADDER_PERIODS, type LadderScope } from '../ladder/ladderCatalogue'
import {
  type LadderPeriodId,
  type LadderRow,
  type LadderSnapshot,
  ladderRankOf,
  ladderWindow,
} from '../ladder/ladderSnapshot'
import { LeaderboardPodium, type PodiumEntry } from './LeaderboardPodium'

/**
 * An odd number puts the player in the middle: rank 47 gives ranks 44 to 50. At the top, the
 * window starts at rank 1 and still has seven rows if there are enough players.
 */
const ROWS_AROUND = 7

/**
 * Reduces the tier to its title, because the podium and the `onPlayer` callback take a flat entry.
 */
const toEntry = ({ playerId, displayName, rank, rating, tier }: LadderRow): PodiumEntry => ({
  playerId,
  displayName,
  rank,
  rating,
  tierTitle: tier.title,
})

interface LadderDetailProps {
  scope: LadderScope
  snapshot: LadderSnapshot
  /**
   * The selected tab comes from `snapshot.period`, so a choice shows only once the parent passes a
   * snapshot for that period.
   */
  onPeriod: (period: LadderPeriodId) => void
  /**
   * Called for the rows around the player; the podium gets no click handler.
   */
  onPlayer: (player: PodiumEntry) => void
}

/** A ladder with its podium, and the players ranked next to the current player. */
export const LadderDetail = ({ scope, snapshot, onPeriod, onPlayer }: LadderDetailProps) => (
  <section className="ladders-detail" data-testid={`leaderboards-detail-${scope.id}`}>
    <Tabs
      label="Time period"
      tabs={LADDER_PERIODS.map(({ id, label }) => ({ id, label, testId: `leaderboards-period-${id}` }))}
      selected={snapshot.period}
      onSelect={onPeriod}
    />
    <LandscapePages totalLabel={scope.title} testId={`leaderboards-pager-${scope.id}`}>
      <LandscapePage testId="leaderboards-podium-page">
        <Banner data-testid="leaderboards-pager-banner-podium">Podium · Top 3</Banner>
        <LeaderboardPodium entries={snapshot.entries.slice(0, 3).map(toEntry)} />
      </LandscapePage>
      <LandscapePage testId="leaderboards-around-you-page">
        <Banner data-testid="leaderboards-pager-banner-around">Around You</Banner>
        <div className="ladders-rows">
          <div className="ladders-row-head">
            <span>Rank</span>
            <span>Player</span>
            <span>Tier</span>
            <span>Rating</span>
          </div>
          {ladderWindow(snapshot, OWN_ENTRY_ID, ROWS_AROUND).map((row) => (
            <button
              key={row.playerId}
              type="button"
              className="v-row v-note ladders-row"
              data-own={row.playerId === OWN_ENTRY_ID || undefined}
              onClick={() => onPlayer(toEntry(row))}
              data-testid={`leaderboards-row-${row.playerId}`}
            >
              <span>#{row.rank}</span>
              <strong className="v-line" translate="no">
                {row.displayName}
              </strong>
              <span>{row.tier.title}</span>
              <b>{row.rating}</b>
            </button>
          ))}
        </div>
        <OwnRank snapshot={snapshot} />
      </LandscapePage>
    </LandscapePages>
  </section>
)

/** The player's rank among sample players, with a link to the real ranked ladder. */
function OwnRank({ snapshot }: { snapshot: LadderSnapshot }) {
  // The rank is searched for in the listed rows, while `totalEntries` also counts players cut off
  // by a limit. If the player is not listed, the rows above are the first seven and none is marked
  // as the player's own.
  const rank = ladderRankOf(snapshot, OWN_ENTRY_ID)
  if (rank === undefined) return <p className="v-note ladders-own-rank">Your profile is not yet ranked.</p>
  return (
    <p className="v-note ladders-own-rank">
      <span>
        Your rank: <strong>#{rank}</strong> of {snapshot.totalEntries}.
      </span>{' '}
      <Link className="v-link" to={currentProduct().routes.ranked}>
        This is a sample: see the ranked ladder →
      </Link>
    </p>
  )
}
