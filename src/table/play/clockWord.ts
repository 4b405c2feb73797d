import type { TableView } from '../../engine/view/tableView'
import { isMyTurn } from '../stage/isMyTurn'

export type Decision = 'bid' | 'pass' | 'trump' | 'card'

/** What the player here has to decide now, and the clock decides otherwise. */
export function pendingDecision(view: TableView): Decision | null {
  const { phase, bidUI, currentBid, seats } = view
  if (isMyTurn(view)) return 'card'
  if (bidUI?.isLocalActive && bidUI.canPass) return 'pass'
  if (phase === 'FIRST_ASK_OPEN') return bidUI?.isLocalActive ? 'bid' : null
  const isMine = seats.some((seat) => seat.isLocalPlayer && seat.id === currentBid?.bidder)
  return phase === 'OPEN_CLOSED_DECISION' && isMine ? 'trump' : null
}

/** A table shows no seconds once they are over. */
export const isTimeUp = ({ phaseTimerSeconds = 0 }: TableView): boolean => phaseTimerSeconds <= 1

/** What became of a decision that the player left to the clock; null when it was not made for them. */
export function clockWord(decision: Decision, view: TableView, before: TableView): string | null {
  const { currentBid, trump, trick, seats } = view
  const me = seats.find((seat) => seat.isLocalPlayer)?.id
  if (decision === 'bid' || decision === 'pass') {
    if (currentBid?.value === before.currentBid?.value) return decision === 'pass' ? 'Time was up: you passed' : null
    // A value that was picked and not confirmed counts; somebody else's bid ends the question, too.
    return currentBid?.bidder === me ? `Time was up: ${currentBid?.value} was bid for you` : null
  }
  if (decision === 'card') return trick.some(({ ownerId }) => ownerId === me) ? 'Time was up: a card was played' : null
  return trump?.owner === me ? `Time was up: your trump ${trump?.revealed ? 'is open' : 'stays closed'}` : null
}
