import { fetchPage } from './loadedPages'
import { loadGamePage, loadOnlineGamePage } from './loadPages'
import { parseRoomQuery } from './parseRoomQuery'

/** Loads the code of the table together with the route that opens it. */
export function loadGameRoute() {
  const isInRoom = parseRoomQuery(new URLSearchParams(window.location.search)) !== null
  fetchPage(isInRoom ? loadOnlineGamePage : loadGamePage).catch(() => {})
  return import('./GameRoute').then((m) => m.GameRoute)
}
