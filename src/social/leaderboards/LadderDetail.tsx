import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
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

const ROWS_AROUND = 7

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
  onPeriod: (period: LadderPeriodId) => void
  onPlayer: (player: PodiumEntry) => void
}

/** One ladder: its best three, and the players around oneself. */
export const LadderDetail = ({ scope, snapshot, onPeriod, onPlayer }: LadderDetailProps) => (
  <section className="ladders-detail" data-testid={`leaderboards-detail-${scope.id}`}>
    <div className="ladders-periods" role="tablist" aria-label="Time period">
      {LADDER_PERIODS.map(({ id, label }) => (
        <button
          key={id}
          type="button"
          role="tab"
          aria-selected={id === snapshot.period}
          onClick={() => onPeriod(id)}
          data-testid={`leaderboards-period-${id}`}
        >
          {label}
        </button>
      ))}
    </div>
    <LandscapePages totalLabel={scope.title} testId={`leaderboards-pager-${scope.id}`}>
      <LandscapePage testId="leaderboards-podium-page">
        <h2 className="banner-plate" data-testid="leaderboards-pager-banner-podium">
          Podium · Top 3
        </h2>
        <LeaderboardPodium entries={snapshot.entries.slice(0, 3).map(toEntry)} />
      </LandscapePage>
      <LandscapePage testId="leaderboards-around-you-page">
        <h2 className="banner-plate" data-testid="leaderboards-pager-banner-around">
          Around You
        </h2>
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
              className="ladders-row"
              data-own={row.playerId === OWN_ENTRY_ID || undefined}
              onClick={() => onPlayer(toEntry(row))}
              data-testid={`leaderboards-row-${row.playerId}`}
            >
              <span>#{row.rank}</span>
              <strong>{row.displayName}</strong>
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

function OwnRank({ snapshot }: { snapshot: LadderSnapshot }) {
  const rank = ladderRankOf(snapshot, OWN_ENTRY_ID)
  if (rank === undefined) return <p className="ladders-own-rank">Your profile is not yet ranked.</p>
  return (
    <p className="ladders-own-rank">
      Your rank: <strong>#{rank}</strong> of {snapshot.totalEntries}.
    </p>
  )
}
