import { NOOP_TABLE_HANDLERS, type TableHandlers } from '../../engine/view/tableView'
import type { TutorialTrigger } from './tutorialFrame'

interface TutorialMoves {
  /** Called after the expected move. */
  readonly advance: () => void
  /** Called after any other move. The table does not change. */
  readonly onWrongMove: () => void
  readonly exit: () => void
  readonly toggleSound: () => void
  readonly openSettings: () => void
}

/**
 * Returns the handlers of the tutorial's table. They call `advance` for the move that the current frame expects, and
 * `onWrongMove` for all others.
 */
export function tutorialHandlers(trigger: TutorialTrigger, moves: TutorialMoves): TableHandlers {
  const checkMove = (isExpectedMove: boolean) => (isExpectedMove ? moves.advance() : moves.onWrongMove())
  const isReadingFrame = trigger.kind === 'tap-continue'
  const handleBid = (value: number) => checkMove(trigger.kind === 'tap-bid' && trigger.value === value)
  return {
    ...NOOP_TABLE_HANDLERS,
    onSelectBidValue: handleBid,
    onCallHighAsk: handleBid,
    onSelectTrumpCard: (card) => checkMove(trigger.kind === 'tap-trump' && trigger.cardId === card.id),
    onConfirmBid: () => checkMove(trigger.kind === 'tap-bid' || trigger.kind === 'tap-trump'),
    onPassBid: moves.onWrongMove,
    // The player can choose only a closed trump, because the rest of the scripted hand depends on it. The choice is
    // offered only while the coach explains it.
    onChooseOpenClosed: (choice) => checkMove(isReadingFrame && choice === 'CLOSED'),
    onPlayCard: (card) => checkMove(trigger.kind === 'tap-card' && trigger.cardId === card.id),
    onSkipTrickPause: () => checkMove(isReadingFrame),
    onSkipScorecard: () => checkMove(isReadingFrame),
    onExitToLobby: moves.exit,
    onToggleMute: moves.toggleSound,
    onOpenSettings: moves.openSettings,
  }
}
