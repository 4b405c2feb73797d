/*
 * Shows the way out of the match and the score, with the player's team first and the opponents
 * last. The trump suit stands between them. Everything is read from the match state on each
 * render, so nothing here has to be reset for a new dast.
 */
import { Link } from '../../shell/history/Link'
import { ZOZE_SUIT_NAMES } from '../cards/zozeSuitStyles'
import { OTHER_TEAM, OWN_TEAM } from '../match/zozeRoster'
import { DASTS_FOR_MATCH } from '../rules/zozeScoring'
import type { ZozeTeamId } from '../rules/zozeSeats'
import type { ZozeMatchState } from '../rules/zozeState'
import { TRICKS_FOR_DAST } from '../rules/zozeTrick'
import { SuitIcon } from './SuitIcon'
import './ZozeScoreBar.css'

export function ZozeScoreBar({ match }: { match: ZozeMatchState }) {
  // Null from the deal until the hakem declares, which the bar shows as pending. Afterwards the
  // label names the suit in words, since the symbol itself is hidden from screen readers.
  const { zozeSuit } = match
  return (
    <header className="zoze-topbar">
      {/* Replaces the table in the history, because "back" would start a new match. */}
      <Link className="zoze-exit" to="/zoze/lobby" replace data-testid="zoze-exit">
        ← Exit
      </Link>
      <div className="zoze-scorebar" data-testid="zoze-scorebar" translate="no">
        <TeamScore match={match} team={OWN_TEAM} name="Your team" />
        {zozeSuit ? (
          <span className="zoze-pill" role="img" aria-label={`Zoze ${ZOZE_SUIT_NAMES[zozeSuit]}`}>
            Zoze <SuitIcon suit={zozeSuit} />
          </span>
        ) : (
          <span className="zoze-pill" data-pending="">
            Zoze — pending
          </span>
        )}
        <TeamScore match={match} team={OTHER_TEAM} name="Opponents" />
      </div>
    </header>
  )
}

/**
 * The first number is points, not dasts won: a double dast adds two, so a team can finish with
 * 8/7. The tricks go back to 0 with each deal.
 */
function TeamScore({ match, team, name }: { match: ZozeMatchState; team: ZozeTeamId; name: string }) {
  return (
    <div className="zoze-score" data-side={team === OWN_TEAM ? 'us' : 'them'}>
      <span className="zoze-score__name">{name}</span>
      <span className="zoze-score__dasts">
        <b>{match.dastsWonInMatch[team]}</b>
        <i>/{DASTS_FOR_MATCH}</i>
      </span>
      <span className="zoze-score__tricks">
        {match.tricksWonInDast[team]} of {TRICKS_FOR_DAST} tricks
      </span>
    </div>
  )
}
