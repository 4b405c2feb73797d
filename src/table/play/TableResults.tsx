import { useContext } from 'react'
import type { InvalidHandPhase } from '../../engine/rules/invalidHands'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { LazyDialog, LazyExtra, lazyComponent, usePreload } from '../../shell/controls/LazyPart'
import { InvalidHandBanner } from '../notices/InvalidHandBanner'
import { DisplayOnlyContext } from '../stage/displayOnlyTable'
import { Deferred } from '../stage/nextFrame'

const MATCH_END = lazyComponent(() => import('./lazyParts').then((m) => m.MatchEndOverlay))
const SCORECARD = lazyComponent(() => import('./lazyParts').then((m) => m.Scorecard))
const CONTINUATION_VOTE = lazyComponent(() => import('./lazyParts').then((m) => m.HandContinuationVoteNotice))
const PRELOADED_PARTS = [SCORECARD, MATCH_END, CONTINUATION_VOTE]

const isInvalidHand = (phase: TableView['phase']): phase is InvalidHandPhase => phase.startsWith('INVALID_')

interface TableResultsProps {
  view: TableView
  on: TableHandlers
}

/** Shows how a hand or the match has ended. Renders after the cards were removed and before the seats are updated. */
export function TableResults({ view, on }: TableResultsProps) {
  const { phase, seats, score, scorecard } = view
  usePreload(PRELOADED_PARTS)
  // If the code of the panel cannot be loaded, a playable table shows an error message. Tables that are only displayed
  // show nothing.
  const LazyResult = useContext(DisplayOnlyContext) ? LazyExtra : LazyDialog
  const localTeam = seats.find((seat) => seat.isLocalPlayer)?.team ?? null
  if (phase === 'MATCH_END') return <LazyResult code={MATCH_END} props={{ score, localTeam, on, scorecard }} />
  if (phase === 'SCORECARD')
    return (
      scorecard && (
        <Deferred frames={2}>
          <LazyResult code={SCORECARD} props={{ sc: scorecard, score, localTeam, on }} />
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
      <LazyDialog
        code={CONTINUATION_VOTE}
        props={{ offer, onContinue: on.onContinuationVoteContinue, onStopHand: on.onContinuationVoteStop }}
      />
    )
  )
}
