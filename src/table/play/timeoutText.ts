import type { TableView } from '../../engine/view/tableView'
import { isMyTurn } from '../stage/isMyTurn'

export type Decision = 'bid' | 'pass' | 'trump' | 'card'

/** Returns the decision that the local player has to make now; null if there is none. */
export function pendingDecision(view: TableView): Decision | null {
  const { phase, bidUI, currentBid, seats } = view
  if (isMyTurn(view)) return 'card'
  if (bidUI?.isLocalActive && bidUI.canPass) return 'pass'
  if (phase === 'FIRST_ASK_OPEN') return bidUI?.isLocalActive ? 'bid' : null
  const isMine = seats.some((seat) => seat.isLocalPlayer && seat.id === currentBid?.bidder)
  return phase === 'OPEN_CLOSED_DECISION' && isMine ? 'trump' : null
}

/** True if the turn timer has run out. Tables never show 0 seconds, so 1 counts as the end. */
export const isTimeUp = ({ phaseTimerSeconds = 0 }: TableView): boolean => phaseTimerSeconds <= 1

/**
 * Returns the message about a decision that the turn timer made for the player. Returns null if it did not make one.
 */
export function timeoutText(decision: Decision, view: TableView, before: TableView): string | null {
  const { currentBid, trump, trick, seats } = view
  const mySeatId = seats.find((seat) => seat.isLocalPlayer)?.id
  if (decision === 'bid' || decision === 'pass') {
    if (currentBid?.value === before.currentBid?.value) return decision === 'pass' ? 'Time was up: you passed' : null
    // If the new bid is the local player's, the timer has placed it. Otherwise another player has bid meanwhile, and no
    // message is needed.
    return currentBid?.bidder === mySeatId ? `Time was up: ${currentBid?.value} was bid for you` : null
  }
  if (decision === 'card')
    return trick.some(({ ownerId }) => ownerId === mySeatId) ? 'Time was up: a card was played' : null
  return trump?.owner === mySeatId ? `Time was up: your trump ${trump?.revealed ? 'is open' : 'stays closed'}` : null
}
