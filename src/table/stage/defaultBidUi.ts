import type { TableBidUi, TableView } from '../../engine/view/tableView'

/** Returns the bid controls for a view without its own. */
export function defaultBidUi({ seats }: Pick<TableView, 'seats'>): TableBidUi {
  return { isLocalActive: seats.some((seat) => seat.isLocalPlayer && seat.isActive), canPass: false }
}
