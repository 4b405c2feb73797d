import type { TableView } from '../../engine/view/tableView'

/** True if the local player cannot follow suit. A trump card that must stay locked counts as a card of no suit. */
export const lacksLedSuit = ({ ledSuit, hand }: Pick<TableView, 'ledSuit' | 'hand'>): boolean =>
  ledSuit !== null && !hand.some((card) => card.suit === ledSuit && !(card.lockedTrump && card.legalToPlay === false))
