import { overPage } from './useClosesOnBack'

/** Whether an address is the one of the page that is open. */
export const isHere = (url?: string | URL | null) => !!url && new URL(url, location.href).href === location.href

/**
 * Whoever presses twice on a way to another page goes there once. The router would note each press as a visit of its own
 * while the page is still on its way, and Back would lead from a match to the next deal instead of out.
 *
 * Begins before the router: a window tells its hearers in the order in which they came, whatever they ask for.
 */
export function enterPagesOnce(): void {
  const { history } = window
  window.addEventListener('popstate', (event) => overPage.moved(event))
  const enter = history.pushState.bind(history)
  history.pushState = (state, unused, url) => {
    if (isHere(url)) history.replaceState(state, unused, url)
    else enter(state, unused, url)
  }
}
