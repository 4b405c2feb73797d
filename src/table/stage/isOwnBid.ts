import type { TableView } from '../../engine/view/tableView'

/** True if the local player's team has made the highest bid. */
export const isOwnBid = ({ currentBid, seats }: Pick<TableView, 'currentBid' | 'seats'>): boolean =>
  currentBid !== null && seats.some((seat) => seat.isLocalPlayer && seat.team === currentBid.team)
