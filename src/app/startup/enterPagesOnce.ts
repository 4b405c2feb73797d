/**
 * Whoever presses twice on a way to another page goes there once. The router would note each press as a visit of its own
 * while the page is still on its way, and Back would lead from a match to the next deal instead of out.
 */
export function enterPagesOnce(): void {
  const { history, location } = window
  const enter = history.pushState.bind(history)
  history.pushState = (state, unused, url) => {
    const isHere = url && new URL(url, location.href).href === location.href
    if (isHere) history.replaceState(state, unused, url)
    else enter(state, unused, url)
  }
}
