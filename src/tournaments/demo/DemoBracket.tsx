/*
 * Shows a hint until closing the registration has created a bracket, then one block of matches per
 * winners' round. It keeps no state of its own: everything is read from `demo.state`, and each
 * match row reports a chosen winner straight to `demo.recordWinner`.
 */
import { Card } from '../../shell/controls/Card'
import { sideOf } from './bracket'
import type { Demo } from './DemoRegistration'
import { TournamentMatchRow } from './TournamentMatchRow'
import '../liveBracket/LiveBracketPanel.css'
import './demo.css'

/**
 * Indexed by the distance from the last round. With 4 rounds, round 3 gets index 0, `Final`, while
 * round 0 gets index 3, finds nothing and becomes `Round 1`.
 */
const LAST_ROUND_NAMES = ['Final', 'Semifinals', 'Quarterfinals']

/** The winners' bracket of the demo tournament. Developers set the results by hand. */
export function DemoBracket({ demo }: { demo: Demo }) {
  const { bracket, participants } = demo.state
  // Stays 0 without a bracket. Round robin matches count as winners' matches too, so they all
  // appear here.
  const rounds = bracket?.roundsPerSide.winners ?? 0
  return (
    <Card className="tour-demo" data-allow-scroll="true" data-testid="tournaments-bracket">
      <h2 className="v-heading">Bracket</h2>
      {!bracket && <p>No bracket yet — close registration to generate seeding.</p>}
      {bracket && (
        <div className="lbp-rounds">
          {Array.from({ length: rounds }, (_, round) => (
            <div key={round} className="lbp-round">
              <h3 className="v-note">{LAST_ROUND_NAMES[rounds - 1 - round] ?? `Round ${round + 1}`}</h3>
              {bracket.matches
                .filter((match) => sideOf(match) === 'winners' && match.roundIndex === round)
                .sort((a, b) => a.matchIndex - b.matchIndex)
                .map((match) => (
                  <TournamentMatchRow
                    key={match.id}
                    match={match}
                    participants={participants}
                    onWinner={demo.recordWinner}
                  />
                ))}
            </div>
          ))}
        </div>
      )}
    </Card>
  )
}
