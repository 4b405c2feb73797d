import { createPath, NavigationType, type Navigator, type To } from 'react-router'
import { backStopsAtEntry } from './backStops'

/**
 * The way to every page, and Back as players mean it: first it closes what lies open over a page, and only then it leaves
 * the page. So whatever is open has an entry of the browser's history above the page's own. These entries never outlive
 * what they stand for: closed by its button, it takes its entry along, and a page that follows takes its place.
 */

/** What the browser keeps with an entry. */
type Entry = {
  /** Counts the pages of a visit. What lies open over a page has the page's own number. */
  idx?: number
  /** How many things lie open over the page. */
  over?: number
  /** Names this visit of the page. */
  key?: string
  /** What the page before has told this one. */
  usr?: unknown
}
type Place = Entry & { href: string }

const entryNow = (): Entry => window.history.state ?? {}
const placeNow = (): Place => ({ ...entryNow(), href: window.location.href })
const heightNow = () => entryNow().over ?? 0

/** Where the player is, as the browser has told last; null before the first page, and where a test has none. */
let here: Place | null = null

/** How to close what lies open over the page; the last one lies on top. */
const open: (() => void)[] = []

type Way = {
  /** Nobody pressed Back and nobody shall notice: this is where it ends. Null when a page itself has gone back. */
  to: Place | null
  /** What happened meanwhile happens again on arrival, where it belongs. */
  meanwhile: (() => void)[]
}
/** The browser takes its time to go back. */
let way: Way | null = null

/** A browser that has nothing to go back to says nothing at all, and a busy phone may take its seconds. */
const ARRIVES_WITHIN_MS = 5000

function goBack(steps: number, to: Way['to']): void {
  const own: Way = { to, meanwhile: [] }
  way = own
  setTimeout(() => {
    if (way === own) way = null
  }, ARRIVES_WITHIN_MS)
  window.history.go(-steps)
}

function write(how: 'pushState' | 'replaceState', entry: Entry, url?: string): void {
  window.history[how](entry, '', url)
  if (here) here = placeNow()
}

/** Another page has taken this one's place while something lay open, of which the entry below does not know yet. */
let isOutdatedBelow = false

function enterPage(how: 'pushState' | 'replaceState', page: Entry, url: string): void {
  const height = heightNow()
  // Back would lead from the new page to the one that was replaced.
  if (how === 'pushState' && height > 0 && isOutdatedBelow && !way) goBack(height, { ...placeNow(), over: 0 })
  if (way?.to) way.meanwhile.push(() => enterPage(how, page, url))
  if (how === 'replaceState') {
    if (height > 0) isOutdatedBelow = true
    write(how, { ...page, over: height }, url)
  } else {
    // The new page takes the entry of what lay open over the one before.
    write(way?.to || height > 0 ? 'replaceState' : 'pushState', { ...page, over: 0 }, url)
    window.history.scrollRestoration = 'auto'
  }
}

/** One entry for each thing that is open, no more and no less. */
function settle(): void {
  if (way || !here) return
  const surplus = heightNow() - open.length
  if (surplus > 0) goBack(surplus, { ...placeNow(), over: open.length })
  if (surplus >= 0 || !backStopsAtEntry(settleSoon)) return
  // Closing a menu may scroll the page, and the browser would take that back.
  window.history.scrollRestoration = 'manual'
  try {
    while (heightNow() < open.length) write('pushState', { ...entryNow(), over: heightNow() + 1 })
  } catch {
    // Some browsers allow a page only so many entries in half a minute. Without one, Back leaves the page at once.
  }
}

/** One thing may open as another closes: only what stands afterwards counts. */
const settleSoon = () => void setTimeout(settle, 0)

/** The page's address may have changed while something lay open over it. */
function keepPage({ key, usr, href }: Place): void {
  if (window.location.href !== href || entryNow().key !== key) write('replaceState', { ...entryNow(), key, usr }, href)
}

function hearMove({ isTrusted }: PopStateEvent): void {
  const from = here
  // For a link within the page the browser makes an entry of its own.
  if (entryNow().idx === undefined) write('replaceState', { ...entryNow(), idx: (from?.idx ?? 0) + 1 })
  here = placeNow()
  // A script that has changed the address tells so; the browser has not moved.
  if (!isTrusted) {
    tell(NavigationType.Pop)
    return
  }

  const taken = way
  way = null
  const height = heightNow()
  if (height === 0) {
    isOutdatedBelow = false
    window.history.scrollRestoration = 'auto'
  }
  if (taken?.to && taken.to.idx === here.idx && taken.to.over === height) {
    keepPage(taken.to)
    for (const again of taken.meanwhile) again()
    settleSoon()
    return
  }
  const isSamePage = from?.idx === here.idx
  if (from && isSamePage) keepPage(from)
  const closing = isSamePage && !taken ? (from?.over ?? 0) - height : 0
  if (closing > 0) for (const close of open.slice(-closing).reverse()) close()
  else tell(NavigationType.Pop)
  // Whoever did not close gets its entry again, and what was closed long ago is passed over.
  if (closing > 0 || height > 0) settleSoon()
}

const hearers = new Set<(how: NavigationType) => void>()

function tell(how: NavigationType): void {
  for (const hear of [...hearers]) hear(how)
}

/** Calls `hear` whenever another page is to show, or the same one at another address. Answers how to stop. */
export function followPages(hear: (how: NavigationType) => void): () => void {
  hearers.add(hear)
  return () => void hearers.delete(hear)
}

/** Calls `hear` when Back or Forward was pressed and closes nothing. Answers how to stop. */
export const followMoves = (hear: () => void) => followPages((how) => how === NavigationType.Pop && hear())

/** Begins with the first page. */
export function keepPageHistory(): void {
  if (entryNow().idx === undefined) write('replaceState', { ...entryNow(), idx: 0 })
  here = placeNow()
  window.addEventListener('popstate', hearMove)
  // What was open when the page was loaded anew is closed now.
  settleSoon()
}

/** Something lies open over the page until the answered function is called. */
export function openOverPage(close: () => void): () => void {
  open.push(close)
  settleSoon()
  return () => {
    open.splice(open.indexOf(close), 1)
    settleSoon()
  }
}

const toUrl = (to: To) => (typeof to === 'string' ? to : createPath(to))
const isHere = (url: string) => new URL(url, window.location.href).href === window.location.href
const newVisit = (usr: unknown): Entry => ({ usr, key: Math.random().toString(36).slice(2, 10) })

export function goToPage(to: To, state?: unknown): void {
  const url = toUrl(to)
  // Pressed twice, while the page is still on its way: Back would lead from a match to the next deal instead of out.
  if (isHere(url)) {
    replacePage(to, state)
    return
  }
  try {
    enterPage('pushState', { ...newVisit(state), idx: (entryNow().idx ?? 0) + 1 }, url)
  } catch {
    // Some browsers allow a page only so many entries in half a minute.
    window.location.assign(url)
  }
  tell(NavigationType.Push)
}

function replacePage(to: To, state?: unknown): void {
  enterPage('replaceState', { ...newVisit(state), idx: entryNow().idx }, toUrl(to))
  tell(NavigationType.Replace)
}

/** Does what the browser's own `go` does; a page that goes back takes along what lies open over it. */
export function goInHistory(delta: number): void {
  const height = delta < 0 ? heightNow() : 0
  if (way?.to) way.meanwhile.push(() => goInHistory(delta))
  else if (height > 0) goBack(height - delta, null)
  else window.history.go(delta)
}

/** One more entry for the page that stands, which Back takes away before it leaves the page. */
export function addEntry(mark: Record<string, unknown>): void {
  const entry = entryNow()
  enterPage('pushState', { ...entry, ...mark, idx: (entry.idx ?? 0) + 1 }, window.location.href)
  // What lay open still does.
  if (open.length > 0) settleSoon()
}

/** What the router asks for other pages. */
export const pageNavigator: Navigator = {
  createHref: toUrl,
  encodeLocation: (to) => new URL(window.location.origin + toUrl(to)),
  push: goToPage,
  replace: replacePage,
  go: goInHistory,
}

/** The page that the browser's address and its entry name. */
export function pageNow() {
  const { pathname, search, hash } = window.location
  const { usr = null, key = 'default' } = entryNow()
  return { pathname, search, hash, state: usr, key }
}
