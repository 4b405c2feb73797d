/*
 * Draws the leaderboard of the season from a ladder object that the caller has loaded. The header
 * shows the number of ranked players, and the scrollable area below shows exactly one of four
 * things: an error with a retry button, a loading text, an invitation for an empty ladder, or the
 * rows. Nothing here loads data or keeps state.
 */
import { Panel } from '../../shell/controls/Panel'
import { EmptyState, FailedState, LoadingState } from '../../shell/controls/states'
import { FriendAvatar } from '../friends/FriendAvatar'
import { DivisionBadge } from './DivisionBadge'
import { rankMedal } from './rankedDivisions'
import type { RankedLeaderboardRow } from './rankedService'
import { BOARD_SIZE, type RankedLadder } from './useRankedLadder'
import '../../accounts/tiers/metals.css'

/** Colours of the first three ranks. */
const RANK_COLOURS = ['gold', 'silver', 'bronze']

/**
 * Returns a text such as "best 100 of 250". If the list is full, the total number is known only from the player's own
 * rank. Players without a rank see "the best 100".
 */
function rankedCount({ rows, myRank }: RankedLadder): string {
  // A list shorter than the limit contains everybody, so its length is the total: 42 rows give "42
  // ranked".
  if (rows.length < BOARD_SIZE) return `${rows.length} ranked`
  return myRank ? `best ${rows.length} of ${myRank.totalRanked}` : `the best ${rows.length}`
}

export const TopPlayers = ({ ladder }: { ladder: RankedLadder }) => (
  <Panel className="ranked-board" data-testid="ranked-board">
    <header>
      <h2 className="v-heading">Top Players · {ladder.season?.displayName ?? 'Season 1'}</h2>
      <span className="v-note" data-testid="ranked-board-count">
        {ladder.loading ? 'loading…' : ladder.error === null && rankedCount(ladder)}
      </span>
    </header>
    <div
      className="ranked-board-list"
      data-testid="ranked-board-list"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the list
      tabIndex={0}
      role="group"
      aria-label="Top players"
    >
      <BoardContent ladder={ladder} />
    </div>
  </Panel>
)

function BoardContent({ ladder: { error, loading, rows, myRank, retry } }: { ladder: RankedLadder }) {
  // The order of these checks matters. An error wins over the other states, and loading comes
  // before the check for an empty list, so that a list without rows is not called an open ladder
  // while the request is still running.
  if (error)
    return (
      <FailedState
        title="Couldn't load the ladder"
        text={error}
        onRetry={retry}
        testId="ranked-error"
        retryTestId="ranked-retry"
      />
    )
  if (loading) return <LoadingState text="Loading the ladder…" testId="ranked-loading" />
  if (rows.length === 0)
    return (
      <EmptyState title="The ladder is open" testId="ranked-empty-board">
        Be the first to climb. Play a ranked match in Quick Play.
      </EmptyState>
    )
  // Without a rank this is null, which equals no row's rank, so no row is highlighted.
  const ownRank = myRank?.rank ?? null
  return (
    <ol>
      {rows.map((row) => (
        <BoardRow key={row.userId} row={row} isOwn={row.rank === ownRank} />
      ))}
    </ol>
  )
}

/**
 * Rank 1 reads index 0 and gets "gold"; from rank 4 on the lookup gives undefined, and React
 * leaves the attribute out. `isOwn || undefined` does the same for the other rows, as React would
 * write false as the text "false".
 */
const BoardRow = ({ row, isOwn }: { row: RankedLeaderboardRow; isOwn: boolean }) => (
  <li
    className="v-row v-note ranked-row"
    data-own={isOwn || undefined}
    data-user-id={row.userId}
    data-testid={`ranked-row-${row.rank}`}
  >
    <span className="ranked-row-place metal" data-rank={row.rank} data-tier={RANK_COLOURS[row.rank - 1]}>
      {rankMedal(row.rank)}
    </span>
    <FriendAvatar url={row.avatarUrl} name={row.displayName} />
    <strong className="v-line" title={row.displayName} translate="no">
      {row.displayName}
    </strong>
    <span className="ranked-row-division">
      <DivisionBadge division={row.division} size="sm" />
    </span>
    <span>{row.winRatePct === null ? '—' : `${row.winRatePct.toFixed(0)}%`}</span>
    <b>{row.rating}</b>
  </li>
)
