/*
 * Shows the end of a match in a modal. The winner is worked out here from the lifelines and the
 * last scorecard, and the title, the reason, the crest and the tone all follow from that one
 * result. The viewer's team affects only the wording and the tone, not who wins. The only way out
 * offered here is the button that calls `onExitToLobby`.
 */
import { otherTeam, type Team, teamLabel } from '../../engine/rules/seats'
import type { TableHandlers, TableScorecard, TableView } from '../../engine/view/tableView'
import { TableModal } from '../panels/TableModal'
import { useCx } from '../profile/useCx'
import { MatchEndConfetti } from './MatchEndConfetti'
import './modalParts.css'
import './MatchEndOverlay.css'

interface MatchEndOverlayProps {
  score: TableView['score']
  /**
   * If this is null, the viewer belongs to neither team and sees the tone of a victory.
   */
  localTeam: Team | null
  on: Pick<TableHandlers, 'onExitToLobby'>
  scorecard: TableScorecard | null
}

/** Returns the team with more lifelines. If both teams have the same number, returns the winner of the last hand. */
function matchWinner({ teamA, teamB }: TableView['score'], scorecard: TableScorecard | null): Team {
  // With 2 lifelines each and a last hand won by B, the result is B. Without a scorecard a tie
  // goes to A, so that there is always a winner to show.
  if (teamA.lifelines === teamB.lifelines) return scorecard?.handWinnerTeam ?? 'A'
  return teamA.lifelines > teamB.lifelines ? 'A' : 'B'
}

export function MatchEndOverlay({ score, localTeam, on, scorecard }: MatchEndOverlayProps) {
  const cx = useCx()
  const winner = matchWinner(score, scorecard)
  const loser = otherTeam(winner)
  // The check for null comes first in meaning: without it, a viewer who has no team would count as
  // defeated.
  const isDefeat = localTeam !== null && localTeam !== winner
  const nameOf = (team: Team) => teamLabel(team, localTeam, 'full')
  const title = `${nameOf(winner)} wins`
  // With 2 to 0 lifelines the text names the loser, who reached 0. With 3 to 1 the match ended in
  // another way, so the text names the winner instead.
  const reason =
    score[`team${loser}`].lifelines === 0
      ? `${nameOf(loser)} reached 0 lifelines.`
      : `${nameOf(winner)} closes the match.`
  return (
    <TableModal
      // Screen readers read the name of the dialog, but not its content.
      label={`${title}. ${reason}`}
      className={cx('pt-match-end')}
      testId="match-end-overlay"
      data={{ 'data-cinematic-tone': isDefeat ? 'defeat' : 'victory' }}
    >
      <MatchEndConfetti />
      <span className={cx('pt-ribbon', 'pt-ribbon--large')}>{isDefeat ? 'WELL PLAYED' : 'VICTORY'}</span>
      <span className={cx('pt-crest')} data-team={winner} aria-hidden="true">
        {winner}
      </span>
      <h2>{title}</h2>
      <div className={cx('pt-match-end__teams')}>
        <TeamLives team="A" {...{ score, localTeam, winner }} />
        <i>vs</i>
        <TeamLives team="B" {...{ score, localTeam, winner }} />
      </div>
      <p>{reason}</p>
      <button
        type="button"
        className={cx('pt-button pt-button--gold')}
        data-testid="match-end-return-to-lobby"
        onClick={on.onExitToLobby}
      >
        Return to lobby
      </button>
    </TableModal>
  )
}

interface TeamLivesProps extends Pick<MatchEndOverlayProps, 'score' | 'localTeam'> {
  team: Team
  winner: Team
}

function TeamLives({ team, score, localTeam, winner }: TeamLivesProps) {
  const cx = useCx()
  // `undefined` makes React leave out `data-winner`, whereas `false` would be written as the text
  // "false" and still match a selector for the attribute.
  return (
    <span className={cx('pt-match-end__team')} data-team={team} data-winner={team === winner || undefined}>
      {teamLabel(team, localTeam, 'full')} <b>{score[`team${team}`].lifelines}</b>
    </span>
  )
}
