import type { InvalidHandPhase } from '../../engine/rules/invalidHands'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { HandContinuationVoteNotice } from '../notices/HandContinuationVoteNotice'
import { InvalidHandBanner } from '../notices/InvalidHandBanner'
import { MatchEndOverlay } from '../notices/MatchEndOverlay'
import { Scorecard } from '../notices/Scorecard'
import { Deferred } from '../stage/nextFrame'

const isInvalidHand = (phase: TableView['phase']): phase is InvalidHandPhase => phase.startsWith('INVALID_')

interface TableResultsProps {
  view: TableView
  on: TableHandlers
}

/** Shows how a hand or the match has ended. Renders after the cards were removed and before the seats are updated. */
export function TableResults({ view, on }: TableResultsProps) {
  const { phase, seats, score, scorecard } = view
  const localTeam = seats.find((seat) => seat.isLocalPlayer)?.team ?? null
  if (phase === 'MATCH_END')
    return <MatchEndOverlay score={score} localTeam={localTeam} on={on} scorecard={scorecard} />
  if (phase === 'SCORECARD')
    return (
      scorecard && (
        <Deferred frames={2}>
          <Scorecard sc={scorecard} score={score} localTeam={localTeam} on={on} />
        </Deferred>
      )
    )
  return isInvalidHand(phase) ? <InvalidHandBanner phase={phase} remainingSeconds={view.phaseTimerSeconds} /> : null
}

interface ContinuationVoteProps {
  view: TableView
  on: Required<Pick<TableHandlers, 'onContinuationVoteContinue' | 'onContinuationVoteStop'>>
}

/** The vote on whether a hand that is already decided is played to the end. */
export function ContinuationVote({ view, on }: ContinuationVoteProps) {
  const { continuationVote: offer } = view
  return (
    offer && (
      <HandContinuationVoteNotice
        offer={offer}
        onContinue={on.onContinuationVoteContinue}
        onStopHand={on.onContinuationVoteStop}
      />
    )
  )
}
