/*
 * Shows the result of a hand in a modal, or the score so far while tricks are left. The values of
 * the scorecard are first sorted by team, and the spoken label and the visible blocks are then
 * built from the same values. The heading appears first and the team blocks follow some frames
 * later. The countdown is only displayed here, and a skip goes to the parent.
 */
import { otherTeam, TEAM_OF_SEAT, type Team, teamLabel } from '../../engine/rules/seats'
import type { TableHandlers, TableScorecard, TableView } from '../../engine/view/tableView'
import { TableModal } from '../panels/TableModal'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { useVisibleAfterFrames } from '../stage/nextFrame'
import { useStageFlag } from '../stage/stageFlags'
import { ScorecardTeamBlock } from './ScorecardTeamBlock'
import { livesLost, scorecardTexts, trumpText } from './scorecardTexts'
import { useEarlyEndNote } from './useEarlyEndNote'
import './modalParts.css'
import './Scorecard.css'

interface ScorecardProps {
  sc: TableScorecard
  score: TableView['score']
  localTeam: Team | null
  on: Pick<TableHandlers, 'onSkipScorecard'>
}

/** The result of a hand: the winner, the bid and the lost lifelines. */
export function Scorecard({ sc, score, localTeam, on }: ScorecardProps) {
  const cx = useCx()
  useStageFlag('scorecard')
  // The heading and the numbers render in separate frames, because together they would block a slow phone.
  const isFull = useVisibleAfterFrames()
  // The scorecard stores its values by role, as bidder and opponent, while the table is drawn by
  // team. This is the link between the two.
  const bidders = TEAM_OF_SEAT[sc.bidder]
  // The whole rule profile is passed on, since the number of lost lifelines depends on the rules.
  // The texts and the team blocks must use the same one to agree.
  const losses = useRuleProfile()
  const { headline, tone, bidMade, loss } = scorecardTexts(sc, localTeam, losses)
  const earlyEndNote = useEarlyEndNote(sc)
  // A missing value counts as over, just like 0. With 3 tricks left, the card shows the hand so
  // far, without a winner or a countdown.
  const isOver = !sc.tricksLeft
  // Stays false while the hand is still being played, even if the viewer's team is ahead.
  const isWon = isOver && localTeam === sc.handWinnerTeam
  // If team B bid, B gets the bidder's values and A the opponents'. Both entries need the same
  // fields, because they are spread into the props of a team block. The opponents' target is the
  // number of points that defeats the bid.
  const sides = {
    [bidders]: {
      handPoints: sc.bidderTeamPoints,
      openPoints: sc.bidderTeamOpenPoints,
      closedPoints: sc.bidderTeamClosedPoints,
      target: sc.bidderTeamTarget,
    },
    [otherTeam(bidders)]: {
      handPoints: sc.opponentTeamPoints,
      openPoints: sc.opponentTeamOpenPoints,
      closedPoints: sc.opponentTeamClosedPoints,
      target: sc.opponentDefeatThreshold,
    },
  }
  // The unfinished hand is checked first, so the end of the match is announced only when no tricks
  // are left.
  const title = !isOver ? 'The hand so far' : sc.isMatchOver ? 'The match is over' : 'Hand complete'
  // Only the bidding team's points are read aloud, for example 17 of 18. The points of the other
  // team appear only in its block.
  const { handPoints, target } = sides[bidders]
  const points = `${teamLabel(bidders, localTeam, 'full')} took ${handPoints} of ${target} points`
  const lifelines = (['A', 'B'] as const).map(
    (team) => `${teamLabel(team, localTeam, 'full')} ${score[`team${team}`].lifelines}`,
  )
  // The label is complete from the first frame, although the team blocks are still missing then,
  // because it is built from the props. An empty note about an early end is dropped, so that it
  // leaves no gap. In the blocks, `won` is null until the hand is over, and only the losing team
  // gets a number of lost lifelines other than 0. While the others are awaited, the skip button
  // keeps its place but has no click handler.
  return (
    <TableModal
      // Screen readers read the name of the dialog when it receives the focus, but not its content.
      label={[`${title}: ${headline}. ${points}.`, earlyEndNote, `${loss}. Lifelines: ${lifelines.join(', ')}`]
        .filter(Boolean)
        .join(' ')}
      className={cx('pt-scorecard')}
      testId="scorecard"
      isContentPending={!isFull}
    >
      <span className={cx('pt-ribbon')} data-testid="scorecard-ribbon-banner" aria-hidden="true">
        {isOver ? 'Hand Complete' : 'So far'}
      </span>
      <header className={cx('pt-scorecard__head')}>
        <h2 data-testid="scorecard-main-headline" data-viewer-won={isWon} data-tone={tone}>
          <i aria-hidden="true">❦</i>
          {headline}
          <i aria-hidden="true">❦</i>
        </h2>
        <p data-testid="scorecard-bid-line">
          {bidMade} · {sc.bidder} (Team {bidders}) bid {sc.bidValue} with {trumpText(sc)}
        </p>
        <p className={cx('pt-scorecard__loss')} data-testid="scorecard-ribbon" data-tone={tone}>
          {loss}
        </p>
      </header>
      {isFull && (
        <div className={cx('pt-scorecard__teams')}>
          {(['A', 'B'] as const).map((team) => (
            <ScorecardTeamBlock
              key={team}
              team={team}
              localTeam={localTeam}
              isBidder={team === bidders}
              won={isOver ? team === sc.handWinnerTeam : null}
              livesLost={isOver && team !== sc.handWinnerTeam ? livesLost(sc, losses) : 0}
              lifelines={score[`team${team}`].lifelines}
              {...sides[team]}
            />
          ))}
        </div>
      )}
      <footer className={cx('pt-scorecard__foot')}>
        {isOver && (
          <span>
            {sc.isMatchOver ? 'Match summary in' : 'Next hand in'}{' '}
            <b data-testid="scorecard-seconds" translate="no">
              {sc.countdownSeconds}
            </b>
          </span>
        )}
        {earlyEndNote && <p data-testid="scorecard-early-end">{earlyEndNote}</p>}
        <button
          type="button"
          className={cx('pt-button')}
          data-testid="scorecard-skip"
          // A button with the attribute `disabled` would lose the focus.
          aria-disabled={sc.isWaitingForOthers || undefined}
          onClick={sc.isWaitingForOthers ? undefined : on.onSkipScorecard}
        >
          {sc.isWaitingForOthers ? 'Waiting for others…' : 'Skip ▸'}
        </button>
      </footer>
    </TableModal>
  )
}
