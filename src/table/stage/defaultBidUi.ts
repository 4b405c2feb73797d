import type { TableBidUi, TableView } from '../../engine/view/tableView'

/** The bid controls of a view that gives none. */
export function defaultBidUi({ seats }: Pick<TableView, 'seats'>): TableBidUi {
  return { isLocalActive: seats.some((seat) => seat.isLocalPlayer && seat.isActive), canPass: false }
}
