import { loadGamePage, loadRoomPlace } from './loadPages'
import { placeIn } from './placeIn'

/** Loads the code of the table together with the route that opens it. */
export function loadGameRoute() {
  const isInRoom = placeIn(new URLSearchParams(window.location.search)) !== null
  const loadTable = isInRoom ? loadRoomPlace : loadGamePage
  loadTable().catch(() => {})
  return import('./GameRoute').then((m) => m.GameRoute)
}
