import type { TableView } from '../../engine/view/tableView'

/**
 * True if the local player cannot follow suit. The locked trump card does not count, because it cannot be played as an
 * ordinary card of its suit.
 */
export const lacksLedSuit = ({ ledSuit, hand }: Pick<TableView, 'ledSuit' | 'hand'>): boolean =>
  ledSuit !== null && !hand.some((card) => card.suit === ledSuit && !(card.lockedTrump && card.legalToPlay === false))
