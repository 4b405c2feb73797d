import { backStopsAtEntry } from './backStops'
import { isHere } from './enterPagesOnce'
import { openOverPage as open, overPage } from './useClosesOnBack'

/**
 * Back, as players mean it: first it closes what lies open over a page, and only then it leaves the page. So whatever is
 * open has an entry of the browser's history above the page's own. These entries never outlive what they stand for:
 * closed by its button, it takes its entry along, and a page that follows takes its place.
 */

/** What the router and this module note with an entry. */
type Entry = { idx?: number; over?: number } | null
const entryNow = (): Entry => window.history.state
const heightNow = () => entryNow()?.over ?? 0

/** Where the player was before the browser moved. */
let before: Entry = null

type Way = {
  /** A page itself has gone back, and nobody pressed Back. Else nobody shall notice: this is where it ends. */
  to: { idx?: number; over: number } | null
  /** What pages enter meanwhile is entered again on arrival. */
  entered: (() => void)[]
}
let way: Way | null = null

/** A browser that has nothing to go back to says nothing at all, and a busy phone may take its seconds. */
const ARRIVES_WITHIN_MS = 5000

const { pushState, replaceState, go } = History.prototype

function goBack(steps: number, to: Way['to'], entered: Way['entered'] = []): void {
  const own: Way = { to, entered }
  way = own
  setTimeout(() => {
    if (way === own) way = null
  }, ARRIVES_WITHIN_MS)
  go.call(window.history, -steps)
}

/** One entry for each thing that is open, no more and no less. */
function settle(): void {
  if (way) return
  const surplus = heightNow() - open.length
  if (surplus > 0) goBack(surplus, { idx: entryNow()?.idx, over: open.length })
  if (surplus < 0 && !backStopsAtEntry(settleSoon)) return
  // Closing a menu may scroll the page, and the browser would take that back.
  if (surplus < 0) window.history.scrollRestoration = 'manual'
  try {
    for (let missing = -surplus; missing > 0; missing--) {
      pushState.call(window.history, { ...entryNow(), over: heightNow() + 1 }, '')
    }
  } catch {
    // Some browsers allow a page only so many entries in half a minute. Without one, Back leaves the page at once.
  }
  before = entryNow()
}

/** One thing may open as another closes: only what stands afterwards counts. */
const settleSoon = () => void setTimeout(settle, 0)

function hearMove(event: PopStateEvent): void {
  // Told by a page that has entered another one; the browser has not moved.
  if (!event.isTrusted) return
  const from = before
  const here = entryNow()
  const over = here?.over ?? 0
  const taken = way
  way = null
  before = here
  if (over === 0) window.history.scrollRestoration = 'auto'
  if (taken?.to && taken.to.idx === here?.idx && taken.to.over === over) {
    event.stopImmediatePropagation()
    for (const enter of taken.entered) enter()
    before = entryNow()
    settleSoon()
    return
  }
  const closing = !taken && from?.idx === here?.idx ? (from?.over ?? 0) - over : 0
  if (closing > 0) {
    // The page stays where it is.
    event.stopImmediatePropagation()
    for (const close of open.slice(-closing).reverse()) close()
  }
  // Whoever did not close gets its entry again, and what was closed long ago is passed over.
  if (closing > 0 || over > 0) settleSoon()
}

/** From now on the router hears only of moves between pages. */
export function keepPageHistory(): void {
  const { history } = window
  overPage.changed = settleSoon
  before = entryNow()
  overPage.moved = hearMove

  const noted = (state: Entry, enter: typeof pushState, url?: string | URL | null) => {
    const own = state && { ...state, over: undefined }
    return () => {
      enter.call(history, own, '', url)
      history.scrollRestoration = 'auto'
    }
  }
  history.pushState = (state: Entry, unused, url) => {
    if (isHere(url)) history.replaceState(state, unused, url)
    else if (way?.to || heightNow() > 0) {
      way?.entered.push(noted(state, pushState, url))
      noted(state, replaceState, url)()
    } else pushState.call(history, state, unused, url)
    before = entryNow()
  }
  history.replaceState = (state: Entry, unused, url) => {
    const { idx, over: height = 0 } = entryNow() ?? {}
    replaceState.call(history, state, unused, url)
    if (way) way.entered.push(noted(state, replaceState, url))
    // The page below is the one to be replaced.
    else if (height > 0) goBack(height, { idx, over: 0 }, [noted(state, replaceState, url)])
    before = entryNow()
  }
  history.go = (delta = 0) => {
    const height = delta < 0 ? heightNow() : 0
    if (way?.to) way.entered.push(() => history.go(delta))
    else if (height > 0) goBack(height - delta, null)
    else go.call(history, delta)
  }
  history.back = () => history.go(-1)
  // Something may be open already. What was open when the page was loaded anew is closed now.
  settleSoon()
}
