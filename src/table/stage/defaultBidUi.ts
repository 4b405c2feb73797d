import type { TableBidUi, TableView } from '../../engine/view/tableView'

/** Returns the state of the bid controls for a view that does not contain one. */
export function defaultBidUi({ seats }: Pick<TableView, 'seats'>): TableBidUi {
  return { isLocalActive: seats.some((seat) => seat.isLocalPlayer && seat.isActive), canPass: false }
}
