import type { InvalidHandPhase } from '../../engine/rules/invalidHands'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { InvalidHandBanner } from '../notices/InvalidHandBanner'
import { MatchEndOverlay } from '../notices/MatchEndOverlay'
import { Scorecard } from '../notices/Scorecard'
import { Later } from '../stage/nextFrame'

const isInvalidHand = (phase: TableView['phase']): phase is InvalidHandPhase => phase.startsWith('INVALID_')

interface TableResultsProps {
  view: TableView
  on: TableHandlers
}

/** How a hand or the match has ended. The cards are cleared away first, and the players follow. */
export function TableResults({ view, on }: TableResultsProps) {
  const { phase, seats, score, scorecard } = view
  const localTeam = seats.find((seat) => seat.isLocalPlayer)?.team ?? null
  if (phase === 'MATCH_END')
    return <MatchEndOverlay score={score} localTeam={localTeam} on={on} scorecard={scorecard} />
  if (phase === 'SCORECARD')
    return (
      scorecard && (
        <Later frames={2}>
          <Scorecard sc={scorecard} score={score} localTeam={localTeam} on={on} />
        </Later>
      )
    )
  return isInvalidHand(phase) ? <InvalidHandBanner phase={phase} remainingSeconds={view.phaseTimerSeconds} /> : null
}
