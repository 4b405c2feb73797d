/*
 * Lists the latest results with lives and relative time, or a short text if there are none.
 */
import { listMatchHistory, MATCH_HISTORY } from '../../accounts/career/matchHistory'
import { DEFAULT_GAME } from '../../accounts/career/recordPerGame'
import { useMissingHistoryNote } from '../../accounts/career/useMissingHistoryNote'
import { MatchOutcomeMedallion } from '../../accounts/tiers/MatchOutcomeMedallion'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { formatRelativeTime } from '../../shell/texts/relativeTime'

/** The last five matches on this device, newest first. */
export function RecentMatches() {
  // The returned record is not used. `listMatchHistory` is a plain call that cannot cause a
  // render, so the component relies on this hook to follow changes of the history.
  useLocalRecord(MATCH_HISTORY[DEFAULT_GAME])
  const matches = listMatchHistory(5)
  // Called before the early return, because React needs the same hooks on every render. The note
  // replaces the default text only in an empty list.
  const otherMatchesNote = useMissingHistoryNote()
  if (matches.length === 0)
    return (
      <p>
        {otherMatchesNote ?? (
          <>
            No matches yet.
            <br />
            Play a hand to start your history.
          </>
        )}
      </p>
    )
  return (
    <ol className="lobby-recent">
      {matches.map(({ id, outcome, myLives, opLives, endedAt }) => (
        <li key={id} data-outcome={outcome}>
          <MatchOutcomeMedallion outcome={outcome} />
          <b className="v-heading">
            {myLives} · {opLives}
          </b>
          <small className="v-note">{formatRelativeTime(endedAt)}</small>
        </li>
      ))}
    </ol>
  )
}
