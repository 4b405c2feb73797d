import { loadGamePage } from './loadGamePage'
import { placeIn } from './roomPlace'

/** The table's code is on its way together with the route that opens it. */
export function loadGameRoute() {
  if (!placeIn(new URLSearchParams(window.location.search))) loadGamePage().catch(() => {})
  return import('./GameRoute').then((m) => m.GameRoute)
}
