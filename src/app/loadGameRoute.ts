import { loadGamePage, loadRoomPlace } from './loadPages'
import { placeIn } from './placeIn'

/** The table's code is on its way together with the route that opens it. */
export function loadGameRoute() {
  const isInRoom = placeIn(new URLSearchParams(window.location.search)) !== null
  const loadTable = isInRoom ? loadRoomPlace : loadGamePage
  loadTable().catch(() => {})
  return import('./GameRoute').then((m) => m.GameRoute)
}
