/*
 * Shows the stored result of the last match, or sends the player to the lobby if there is none.
 * The stored summary is written from the human player's side, so the page needs the seats only to
 * find the names of the partner and the best player. Scores become table rows, and the playing
 * time becomes a short sentence. The rematch link opens a new match in place of this page.
 */
import { Navigate } from 'react-router'
import { AiPortrait } from '../../cardart/portraits/AiPortrait'
import { ButtonLink } from '../../shell/controls/Button'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { ZozePageShell } from '../brand/ZozePageShell'
import { lastMatchSummary, type ZozeMatchSummary } from '../match/zozeMatchSummary'
import { zozePartnerOfSeat, zozeTeamOfSeat } from '../rules/zozeSeats'
import './ZozeMatchSummaryPage.css'

/** The result of the last match played in this browser tab. */
export function ZozeMatchSummaryPage() {
  const summary = useLocalRecord(lastMatchSummary)
  // `replace` drops this address from the history, so going back from the lobby does not lead here
  // and redirect again.
  return summary ? <Result summary={summary} /> : <Navigate to="/zoze/lobby" replace />
}

function Result({ summary }: { summary: ZozeMatchSummary }) {
  const { result, dastsFor, dastsAgainst, kotsFor, kotsAgainst, totalTricks, tricksFor } = summary
  const { durationMs, awayMs, playerNames, humanSeat, mvpSeat } = summary
  const partner = playerNames[zozePartnerOfSeat(humanSeat)]
  // The summary stores no trick count for the opponents, so it is derived: 30 tricks in total with
  // 17 for the player's team leave 13. The names also serve as React keys and, in lower case, as
  // test ids.
  const rows = [
    { name: 'Dasts', us: dastsFor, them: dastsAgainst },
    { name: 'Kots', us: kotsFor, them: kotsAgainst },
    { name: 'Tricks', us: tricksFor, them: totalTricks - tricksFor },
  ]
  // Time away is subtracted from the duration, so a match of 70 minutes with 60 minutes away
  // counts as 10. `translate="no"` keeps browser translation from changing player names.
  return (
    <ZozePageShell title="Match Result" backTo="/zoze/lobby">
      <div className="zoze-result" data-testid="zoze-match-summary" data-result={result}>
        <h2>
          {result === 'win' ? (
            <>
              You + <span translate="no">{partner}</span> win the match
            </>
          ) : (
            'Opponents win the match'
          )}
        </h2>
        <p>{durationText(durationMs - awayMs)}</p>
        <div className="zoze-result__cards">
          <table className="v-card">
            <thead>
              <tr>
                <td />
                <th scope="col">Your team</th>
                <th scope="col">Opponents</th>
              </tr>
            </thead>
            <tbody>
              {rows.map(({ name, us, them }) => (
                <tr key={name} data-testid={`zoze-summary-${name.toLowerCase()}`}>
                  <th scope="row">{name}</th>
                  <td>{us}</td>
                  <td>{them}</td>
                </tr>
              ))}
            </tbody>
          </table>
          <section className="v-card zoze-result__best" data-testid="zoze-summary-mvp">
            <span className="zoze-result__face">
              {mvpSeat === humanSeat ? (
                <span className="zoze-badge" aria-hidden="true">
                  ♛
                </span>
              ) : (
                <AiPortrait name={playerNames[mvpSeat]} team={zozeTeamOfSeat(mvpSeat)} />
              )}
            </span>
            <p>Best player</p>
            <h3 translate="no">{playerNames[mvpSeat]}</h3>
          </section>
        </div>
        <nav className="zoze-result__ways">
          <ButtonLink tone="gold" to="/zoze/play" replace data-testid="zoze-summary-rematch">
            Rematch
          </ButtonLink>
          <ButtonLink to="/zoze/lobby" data-testid="zoze-summary-lobby">
            Lobby
          </ButtonLink>
        </nav>
      </div>
    </ZozePageShell>
  )
}

/**
 * Rounds to the nearest minute: 29,999 ms gives 0 and the special text, 30,000 ms gives "1
 * minute", and 90,000 ms gives "2 minutes".
 */
function durationText(ms: number): string {
  const minutes = Math.round(ms / 60_000)
  return minutes < 1 ? 'Played in less than a minute' : `Played in ${minutes} ${minutes === 1 ? 'minute' : 'minutes'}`
}
