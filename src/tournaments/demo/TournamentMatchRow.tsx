/*
 * Draws one match as two lines with name and score, plus a button per participant while the match
 * can be decided, or a note for a bye. It stores nothing: a click hands the ids of the match and
 * the winner to `onWinner`, and the new result arrives through the props.
 */
import { Button } from '../../shell/controls/Button'
import type { BracketMatch, BracketParticipant } from './bracket'

/**
 * An open slot reads `TBD`. An id that is not in the list is shown as it is.
 */
const participantName = (participants: readonly BracketParticipant[], id: string | undefined): string =>
  id === undefined ? 'TBD' : (participants.find((participant) => participant.id === id)?.displayName ?? id)

type TournamentMatchRowProps = {
  match: BracketMatch
  participants: readonly BracketParticipant[]
  onWinner: (matchId: string, winnerId: string) => void
}

export function TournamentMatchRow({ match, participants, onWinner }: TournamentMatchRowProps) {
  // The lines and the buttons are both built from this list, so their order and letters agree.
  const sides = [
    { letter: 'A', id: match.participantA, score: match.scoreA },
    { letter: 'B', id: match.participantB, score: match.scoreB },
  ]
  // A match with one known participant gets no buttons, because the opponent may still be
  // undecided.
  const isReady = match.status === 'scheduled' && sides.every(({ id }) => id !== undefined)
  return (
    <div className="v-row v-note lbp-match" data-status={match.status} data-testid={`tournaments-match-${match.id}`}>
      {sides.map(({ letter, id, score }) => (
        <div key={letter} className="lbp-pair" data-winner={(id && id === match.winnerId) || undefined}>
          <span className="v-line">{participantName(participants, id)}</span>
          <span>{score}</span>
        </div>
      ))}
      {isReady && (
        <div className="tour-picks">
          {sides.map(({ letter, id }) => (
            <Button
              key={letter}
              size="small"
              data-testid={`tournaments-pick-${letter}-${match.id}`}
              onClick={() => id && onWinner(match.id, id)}
            >
              {participantName(participants, id)} wins
            </Button>
          ))}
        </div>
      )}
      {match.status === 'bye' && <p>Bye → {participantName(participants, match.winnerId)}</p>}
    </div>
  )
}
