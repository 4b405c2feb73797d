/*
 * Shows the global top list of Kestani 29 and tells players where they stand in it. A single
 * backend call supplies everything: its state goes to the live list, to the introduction and to
 * the text about the player's own rank. The call waits for the session, and the fetch first
 * reports finished matches, so that these can count in the ranks it loads. Both text functions are
 * pure and cover the states in which no rows exist.
 */
import * as v from 'valibot'
import { useAuth } from '../../accounts/session/useAuth'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { reportBeforeLoading } from '../../game29/handOff/finishedMatches'
import { callProcedure } from '../../shell/backend/procedure'
import { type CallState, useBackendCall } from '../../shell/backend/useBackendCall'
import { formatCountedNoun } from '../../shell/texts/countedNoun'
import { KestaniHubCardGrid } from '../frame/KestaniHubCardGrid'
import { LiveList } from '../frame/LiveList'
import { KESTANI_LEADERBOARD_TABS } from '../leaderboards/leaderboardCards'
import './KestaniLeaderboardsPage.css'

/**
 * Checked at run time against the reply, and also the source of the row type below. A renamed
 * column or a number sent as a string fails the check instead of reaching the list.
 */
const leaderboardRow = v.object({
  rank: v.number(),
  user_id: v.string(),
  display_name: v.string(),
  total_wins: v.number(),
  total_matches: v.number(),
})
type KestaniLeaderboardRow = v.InferOutput<typeof leaderboardRow>

/**
 * Used both as the limit of the query and as the sign of a full list. The two must stay equal, or
 * the texts would misjudge whether more players exist.
 */
const MAX_ROWS = 10

async function fetchTopPlayers() {
  // Has to be awaited before the query: a ranking read earlier could lack the matches that are
  // just being sent. If this rejects, the query does not run.
  await reportBeforeLoading()
  return callProcedure('kestani29_leaderboard_top_v1', { p_limit: MAX_ROWS }, v.array(leaderboardRow), {
    resultShape: 'whole',
  })
}

function introText(isGuest: boolean, board: CallState<readonly KestaniLeaderboardRow[]>): string {
  // The same two states set isWaiting in the page, so change both places together.
  if (board.kind === 'idle' || board.kind === 'loading') return 'Reading the standings…'
  // Covers the remaining states without rows, such as a failed call. The text makes no claim about
  // the number of players.
  if (board.kind !== 'ready') return 'The best players of Kestani 29, by matches won.'
  const count = board.value.length
  if (count === 0)
    return `Be the first player on the Kestani 29 leaderboard — ${isGuest ? 'sign in and ' : ''}finish a match to enter.`
  // If the list is full, the total number of players is unknown.
  const playerCountText =
    count === MAX_ROWS ? `The ${count} best players` : `${formatCountedNoun(count, 'player')} ranked`
  // With 3 rows the text counts the ranked players; with 10 rows it speaks of the 10 best.
  return `${playerCountText}. Climb the table by winning Quick Play matches.`
}

/** Returns a text with the player's rank, or with the conditions for a rank. */
function ownRankText(
  userId: string | undefined,
  isGuest: boolean,
  board: CallState<readonly KestaniLeaderboardRow[]>,
): string {
  // Null stands for "no rows known", as opposed to an empty list. The optional chaining below
  // relies on this difference.
  const rows = board.kind === 'ready' ? board.value : null
  const ownRow = rows?.find(({ user_id }) => user_id === userId)
  if (ownRow) return `You hold place ${ownRow.rank}.`
  if (isGuest) return 'Sign in to enter: the matches of an account count.'
  if (rows?.length === 0) return 'Be the first — finish a Kestani 29 match to enter.'
  // A full list of 10 can leave out someone who has already finished matches, so only further wins
  // help. With 4 rows there is still room, and one finished match is the condition. Unknown rows
  // also end up at the second text, because undefined is not equal to 10.
  return rows?.length === MAX_ROWS ? 'Win Quick Play matches to get there.' : 'Finish a Kestani 29 match to enter.'
}

/** The ten best players of Kestani 29, above the planned leaderboards. */
export function KestaniLeaderboardsPage() {
  const { status, user } = useAuth()
  const isGuest = status === 'anonymous'
  // The ranks are loaded once the session is known. Matches that this device has not reported yet are sent first, and
  // they need the session.
  const board = useBackendCall(status === 'loading' ? null : `top players for ${user?.id}`, fetchTopPlayers)
  return (
    <KestaniHubFrame page="leaderboards">
      <KestaniHubCardGrid
        code="lb"
        page="leaderboards"
        title="Kestani 29 Leaderboards"
        bengali="কেস্তানি ২৯ — শীর্ষ খেলোয়াড়"
        copy={introText(isGuest, board)}
        isWaiting={board.kind === 'idle' || board.kind === 'loading'}
        cards={KESTANI_LEADERBOARD_TABS}
        empty={ownRankText(user?.id, isGuest, board)}
        liveContent={
          <LiveList code="lb" title="Top players (global)" call={board}>
            {({ rank, user_id, display_name, total_wins, total_matches }) => (
              <li key={user_id} data-testid={`kestani29-lb-live-row-${rank}`} data-rank={rank}>
                <span className="k29-lb-rank">{rank === 1 ? '👑' : `#${rank}`}</span>
                <span className="k29-live-name">
                  <strong translate="no">{display_name}</strong>
                </span>
                <span className="k29-lb-figures">
                  <b>{formatCountedNoun(total_wins, 'win')}</b>
                  <small>{formatCountedNoun(total_matches, 'match', 'matches')}</small>
                </span>
              </li>
            )}
          </LiveList>
        }
      />
    </KestaniHubFrame>
  )
}
