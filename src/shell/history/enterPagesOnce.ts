/** Whether an address is the one of the page that is open. */
export const isHere = (url?: string | URL | null) => !!url && new URL(url, location.href).href === location.href

/**
 * Whoever presses twice on a way to another page goes there once. The router would note each press as a visit of its own
 * while the page is still on its way, and Back would lead from a match to the next deal instead of out.
 */
export function enterPagesOnce(): void {
  const { history } = window
  const enter = history.pushState.bind(history)
  history.pushState = (state, unused, url) => {
    if (isHere(url)) history.replaceState(state, unused, url)
    else enter(state, unused, url)
  }
}
