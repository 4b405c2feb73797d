/*
 * Builds the view of a table from the match, the player's selection and the countdown. During a
 * `newHand` or `trickWon` scene it replaces the phase and removes whatever the player could act
 * on; without a scene it shows the live match.
 */
import type { TableView } from '../../engine/view/tableView'
import { buildKestaniTableView } from '../view/tableView'
import type { KestaniTable } from './kestaniTable'

interface ShownCountdown {
  readonly seconds: number | null
  readonly total: number | null
}

/** Nobody is asked for anything. */
function atRest(view: TableView): TableView {
  return {
    ...view,
    seats: view.seats.map((seat) => ({ ...seat, isActive: false })),
    hand: view.hand.map(({ legalToPlay: _, ...card }) => card),
    legalBidValues: [],
    trumpPickCandidates: [],
    bidUI: undefined,
  }
}

/** What stands on the table: the match, or the moment that it pauses for. */
export function kestaniScreen(table: KestaniTable, { seconds, total }: ShownCountdown): TableView {
  const { match, scene, selectedBid, selectedTrumpId } = table
  const options = {
    selectedBidValue: selectedBid,
    selectedTrumpCardId: selectedTrumpId,
    phaseTimerSeconds: seconds,
    phaseTimerTotal: total,
  }
  switch (scene?.kind) {
    case 'newHand':
      return { ...atRest(buildKestaniTableView(match, options)), phase: 'DEAL_FIRST_4' }
    case 'invalidHand':
      return { ...atRest(buildKestaniTableView(scene.thrownAway, options)), phase: scene.phase }
    case 'trickWon': {
      const { completedTricks, trickWinners } = match
      const trickNumber = trickWinners.length
      // The trick has already moved to the completed ones, so it is put back as the current trick.
      // After three tricks this is index 2.
      const currentTrick = completedTricks[trickNumber - 1]
      // The scene's life points replace the current ones, which may already include the result of
      // the hand.
      const view = buildKestaniTableView({ ...match, matchPoints: scene.lifePoints, currentTrick }, options)
      const trickWinner = { id: trickWinners[trickNumber - 1], trickNumber }
      return { ...atRest(view), phase: 'TRICK_PAUSE', trickWinner, scorecard: null }
    }
    default: {
      const view = buildKestaniTableView(match, options)
      const { scorecard } = view
      // Without a running countdown the scorecard stays as it was built.
      return scorecard && seconds !== null ? { ...view, scorecard: { ...scorecard, countdownSeconds: seconds } } : view
    }
  }
}
