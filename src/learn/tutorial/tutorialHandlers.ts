import { NOOP_TABLE_HANDLERS, type TableHandlers } from '../../engine/view/tableView'
import type { TutorialTrigger } from './tutorialFrame'

interface TutorialMoves {
  /** The move of the frame was made. */
  readonly advance: () => void
  /** Another one was tried: nothing happens on the table. */
  readonly decline: () => void
  readonly exit: () => void
  readonly toggleSound: () => void
  readonly openSettings: () => void
}

/** Every tap on the table, held against the one move that leads on. */
export function tutorialHandlers(trigger: TutorialTrigger, moves: TutorialMoves): TableHandlers {
  const answer = (isMove: boolean) => (isMove ? moves.advance() : moves.decline())
  const isRead = trigger.kind === 'tap-continue'
  const answerBid = (value: number) => answer(trigger.kind === 'tap-bid' && trigger.value === value)
  return {
    ...NOOP_TABLE_HANDLERS,
    onSelectBidValue: answerBid,
    onCallHighAsk: answerBid,
    onSelectTrumpCard: (card) => answer(trigger.kind === 'tap-trump' && trigger.cardId === card.id),
    onConfirmBid: () => answer(trigger.kind === 'tap-bid' || trigger.kind === 'tap-trump'),
    onPassBid: moves.decline,
    // Asked only while the coach says how to answer; an open trump would be another hand.
    onChooseOpenClosed: (choice) => answer(isRead && choice === 'CLOSED'),
    onPlayCard: (card) => answer(trigger.kind === 'tap-card' && trigger.cardId === card.id),
    onSkipTrickPause: () => answer(isRead),
    onSkipScorecard: () => answer(isRead),
    onExitToLobby: moves.exit,
    onToggleMute: moves.toggleSound,
    onOpenSettings: moves.openSettings,
  }
}
