/*
 * Tells whether a hand is in one of its two dealing phases.
 */
import type { TableView } from '../../engine/view/tableView'

export const isDealing = ({ phase }: Pick<TableView, 'phase'>): boolean =>
  phase === 'DEAL_FIRST_4' || phase === 'DEAL_REMAINING_4'
