import type { TableView } from '../../engine/view/tableView'
import type { KestaniMatchState } from '../match/matchState'
import type { KestaniLifePoints } from '../rules/lifePoints'
import { buildKestaniTableView } from '../view/tableView'
import type { KestaniTable } from './kestaniTable'

interface VisibleCountdown {
  readonly seconds: number | null
  readonly total: number | null
}

/** Returns the view with no active player and no possible action, for the time between two moves. */
function withoutActiveSeat(view: TableView): TableView {
  return {
    ...view,
    seats: view.seats.map((seat) => ({ ...seat, isActive: false })),
    hand: view.hand.map(({ legalToPlay: _, ...card }) => card),
    legalBidValues: [],
    trumpPickCandidates: [],
    bidUI: undefined,
  }
}

/** Returns the match with its last completed trick as the current one, so that the table continues to show it. */
function lastTrickOf(match: KestaniMatchState, matchPoints: KestaniLifePoints): KestaniMatchState {
  return { ...match, matchPoints, currentTrick: match.completedTricks[match.completedTricks.length - 1] }
}

/** Returns the view of the table. While the match pauses for a scene, the view shows this scene. */
export function kestaniTableView(table: KestaniTable, { seconds, total }: VisibleCountdown): TableView {
  const { match, scene, selectedBid, selectedTrumpId } = table
  const options = {
    selectedBidValue: selectedBid,
    selectedTrumpCardId: selectedTrumpId,
    phaseTimerSeconds: seconds,
    phaseTimerTotal: total,
  }
  switch (scene?.kind) {
    case 'newHand':
      return { ...withoutActiveSeat(buildKestaniTableView(match, options)), phase: 'DEAL_FIRST_4' }
    case 'invalidHand':
      return { ...withoutActiveSeat(buildKestaniTableView(scene.cancelledMatch, options)), phase: scene.phase }
    case 'trumpOpened': {
      if (!scene.isTrickWon) return withoutActiveSeat(buildKestaniTableView(match, options))
      const completedTricks = match.completedTricks.slice(0, -1)
      const trickWinners = match.trickWinners.slice(0, -1)
      const unresolved = { ...lastTrickOf(match, scene.lifePoints), completedTricks, trickWinners }
      return { ...withoutActiveSeat(buildKestaniTableView(unresolved, options)), phase: 'PLAYING', scorecard: null }
    }
    case 'trickWon': {
      const view = buildKestaniTableView(lastTrickOf(match, scene.lifePoints), options)
      const trickNumber = match.trickWinners.length
      const trickWinner = { id: match.trickWinners[trickNumber - 1], trickNumber }
      return { ...withoutActiveSeat(view), phase: 'TRICK_PAUSE', trickWinner, scorecard: null }
    }
    default: {
      const view = buildKestaniTableView(match, options)
      const { scorecard } = view
      return scorecard && seconds !== null ? { ...view, scorecard: { ...scorecard, countdownSeconds: seconds } } : view
    }
  }
}
