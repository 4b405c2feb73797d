import { useContext } from 'react'
import type { InvalidHandPhase } from '../../engine/rules/invalidHands'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { LateDialog, LateExtra, lateCode, usePrepared } from '../../shell/controls/LatePart'
import { InvalidHandBanner } from '../notices/InvalidHandBanner'
import { Later } from '../stage/nextFrame'
import { ShownTableContext } from '../stage/shownTable'

const MATCH_END = lateCode(() => import('./laterParts').then((m) => m.MatchEndOverlay))
const SCORECARD = lateCode(() => import('./laterParts').then((m) => m.Scorecard))
const VOTE = lateCode(() => import('./laterParts').then((m) => m.HandContinuationVoteNotice))
const LATER = [SCORECARD, MATCH_END, VOTE]

const isInvalidHand = (phase: TableView['phase']): phase is InvalidHandPhase => phase.startsWith('INVALID_')

interface TableResultsProps {
  view: TableView
  on: TableHandlers
}

/** The result of a hand or a match. It renders after the cards were removed and before the seats are updated. */
export function TableResults({ view, on }: TableResultsProps) {
  const { phase, seats, score, scorecard } = view
  usePrepared(LATER)
  // While the result loads, a playable table can show an error message. Tables that are only displayed show none.
  const LateResult = useContext(ShownTableContext) ? LateExtra : LateDialog
  const localTeam = seats.find((seat) => seat.isLocalPlayer)?.team ?? null
  if (phase === 'MATCH_END') return <LateResult code={MATCH_END} props={{ score, localTeam, on, scorecard }} />
  if (phase === 'SCORECARD')
    return (
      scorecard && (
        <Later frames={2}>
          <LateResult code={SCORECARD} props={{ sc: scorecard, score, localTeam, on }} />
        </Later>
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
      <LateDialog
        code={VOTE}
        props={{ offer, onContinue: on.onContinuationVoteContinue, onStopHand: on.onContinuationVoteStop }}
      />
    )
  )
}
