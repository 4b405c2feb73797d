import { NOOP_TABLE_HANDLERS, type TableHandlers } from '../../engine/view/tableView'
import type { TutorialTrigger } from './tutorialFrame'

interface TutorialMoves {
  /** Called after the expected move. */
  readonly advance: () => void
  /** Called after any other move. The table does not change. */
  readonly decline: () => void
  readonly exit: () => void
  readonly toggleSound: () => void
  readonly openSettings: () => void
}

/**
 * Returns the handlers of the tutorial's table. They call `advance` for the move that the current frame expects, and
 * `decline` for all others.
 */
export function tutorialHandlers(trigger: TutorialTrigger, moves: TutorialMoves): TableHandlers {
  const result = (isExpectedMove: boolean) => (isExpectedMove ? moves.advance() : moves.decline())
  const isReadingFrame = trigger.kind === 'tap-continue'
  const answerBid = (value: number) => result(trigger.kind === 'tap-bid' && trigger.value === value)
  return {
    ...NOOP_TABLE_HANDLERS,
    onSelectBidValue: answerBid,
    onCallHighAsk: answerBid,
    onSelectTrumpCard: (card) => result(trigger.kind === 'tap-trump' && trigger.cardId === card.id),
    onConfirmBid: () => result(trigger.kind === 'tap-bid' || trigger.kind === 'tap-trump'),
    onPassBid: moves.decline,
    // The player can choose only a closed trump, because the rest of the scripted hand depends on it. The choice is
    // offered only while the coach explains it.
    onChooseOpenClosed: (choice) => result(isReadingFrame && choice === 'CLOSED'),
    onPlayCard: (card) => result(trigger.kind === 'tap-card' && trigger.cardId === card.id),
    onSkipTrickPause: () => result(isReadingFrame),
    onSkipScorecard: () => result(isReadingFrame),
    onExitToLobby: moves.exit,
    onToggleMute: moves.toggleSound,
    onOpenSettings: moves.openSettings,
  }
}
