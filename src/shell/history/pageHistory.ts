import { createPath, NavigationType, type Navigator, type To } from 'react-router'
import { backStopsAtEntry } from './backStops'

/**
 * Page navigation and the Back button. Back first closes an overlay, such as a dialog or menu, and leaves the page only
 * when no overlay is open. Each open overlay therefore has a browser history entry above the page's own entry. When a
 * button closes the overlay, its entry is removed; when the player opens another page, that page reuses the entry.
 */

/** State that the browser stores with each history entry. */
type Entry = {
  /** Number of the page in this visit. An overlay's entry has the number of the page below the overlay. */
  idx?: number
  /** Number of overlays open above the page. */
  over?: number
  /** Unique id of the page entry, read by the router. */
  key?: string
  /** State that the previous page passed to this one. */
  usr?: unknown
}
type Place = Entry & { href: string }

const entryNow = (): Entry => window.history.state ?? {}
const placeNow = (): Place => ({ ...entryNow(), href: window.location.href })
const heightNow = () => entryNow().over ?? 0

/** The location after the last known navigation. Null before the first page and in tests without a history. */
let here: Place | null = null

/** Functions that close the open overlays. The topmost overlay is last. */
const open: (() => void)[] = []

type Way = {
  /**
   * Target of a navigation that only removes overlay entries and must be invisible to the player. Null if the page
   * itself goes back.
   */
  to: Place | null
  /** Navigation requested before the target is reached. It is repeated there. */
  meanwhile: (() => void)[]
}
/** `history.go()` is asynchronous; this is the navigation in progress. */
let way: Way | null = null

/**
 * Maximum duration of a navigation, which can take seconds on slow phones. If there is no entry to go back to, the
 * browser sends no event.
 */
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

/**
 * True if the page was replaced while an overlay was open. The entry below the overlay then still belongs to the old
 * page.
 */
let isOutdatedBelow = false

function enterPage(how: 'pushState' | 'replaceState', page: Entry, url: string): void {
  const height = heightNow()
  // Goes back to the outdated entry, which the new page then replaces. Otherwise Back would lead from the new page to
  // the old one.
  if (how === 'pushState' && height > 0 && isOutdatedBelow && !way) goBack(height, { ...placeNow(), over: 0 })
  if (way?.to) way.meanwhile.push(() => enterPage(how, page, url))
  if (how === 'replaceState') {
    if (height > 0) isOutdatedBelow = true
    write(how, { ...page, over: height }, url)
  } else {
    // The new page reuses the history entry of the previous page's overlay.
    write(way?.to || height > 0 ? 'replaceState' : 'pushState', { ...page, over: 0 }, url)
    window.history.scrollRestoration = 'auto'
  }
}

/** Adds or removes history entries until each open overlay has exactly one. */
function settle(): void {
  if (way || !here) return
  const surplus = heightNow() - open.length
  if (surplus > 0) goBack(surplus, { ...placeNow(), over: open.length })
  if (surplus >= 0 || !backStopsAtEntry(settleSoon)) return
  // Closing a menu may scroll the page, and the browser would restore the old scroll position.
  window.history.scrollRestoration = 'manual'
  try {
    while (heightNow() < open.length) write('pushState', { ...entryNow(), over: heightNow() + 1 })
  } catch {
    // Some browsers limit the number of new history entries in 30 seconds. Without an entry for the overlay, Back
    // leaves the page.
  }
}

/** Waits until the current event is handled, because one overlay often opens while another one closes. */
const settleSoon = () => void setTimeout(settle, 0)

/** Restores the page's URL and state, which may have changed while an overlay was open. */
function keepPage({ key, usr, href }: Place): void {
  if (window.location.href !== href || entryNow().key !== key) write('replaceState', { ...entryNow(), key, usr }, href)
}

function hearMove({ isTrusted }: PopStateEvent): void {
  const from = here
  // The browser adds its own entry, without our state, for a link to an anchor on the same page.
  if (entryNow().idx === undefined) write('replaceState', { ...entryNow(), idx: (from?.idx ?? 0) + 1 })
  here = placeNow()
  // An untrusted event comes from a script that has changed the URL; the browser itself has not navigated.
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
  // Adds a new entry for overlays that refused to close, and skips entries of overlays that were closed earlier.
  if (closing > 0 || height > 0) settleSoon()
}

const hearers = new Set<(how: NavigationType) => void>()

function tell(how: NavigationType): void {
  for (const hear of [...hearers]) hear(how)
}

/** Calls `listener` on each navigation to another page or URL. Returns a function that removes the listener. */
export function followPages(hear: (how: NavigationType) => void): () => void {
  hearers.add(hear)
  return () => void hearers.delete(hear)
}

/**
 * Calls `listener` when Back or Forward changes the page. Not called if Back only closes an overlay. Returns a function
 * that removes the listener.
 */
export const followMoves = (hear: () => void) => followPages((how) => how === NavigationType.Pop && hear())

/** Starts the history handling. Call it once, when the application starts. */
export function keepPageHistory(): void {
  if (entryNow().idx === undefined) write('replaceState', { ...entryNow(), idx: 0 })
  here = placeNow()
  window.addEventListener('popstate', hearMove)
  // Removes entries of overlays that were open before the page was reloaded.
  settleSoon()
}

/** Registers an open overlay, which Back closes by calling `close`. Returns a function that removes the overlay. */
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
  // After a double click on a link, a second entry for the same URL would make Back reopen the same page.
  if (isHere(url)) {
    replacePage(to, state)
    return
  }
  try {
    enterPage('pushState', { ...newVisit(state), idx: (entryNow().idx ?? 0) + 1 }, url)
  } catch {
    // Some browsers limit the number of new history entries in 30 seconds. Reloading the application opens the page
    // nevertheless.
    window.location.assign(url)
  }
  tell(NavigationType.Push)
}

function replacePage(to: To, state?: unknown): void {
  enterPage('replaceState', { ...newVisit(state), idx: entryNow().idx }, toUrl(to))
  tell(NavigationType.Replace)
}

/** Like `history.go`. When a page goes back, the entries of its open overlays are skipped. */
export function goInHistory(delta: number): void {
  const height = delta < 0 ? heightNow() : 0
  if (way?.to) way.meanwhile.push(() => goInHistory(delta))
  else if (height > 0) goBack(height - delta, null)
  else window.history.go(delta)
}

/** Adds another history entry for the current page, which Back removes before it leaves the page. */
export function addEntry(mark: Record<string, unknown>): void {
  const entry = entryNow()
  enterPage('pushState', { ...entry, ...mark, idx: (entry.idx ?? 0) + 1 }, window.location.href)
  // Open overlays stay open and need entries above the new one.
  if (open.length > 0) settleSoon()
}

/** Navigation functions for React Router. */
export const pageNavigator: Navigator = {
  createHref: toUrl,
  encodeLocation: (to) => new URL(window.location.origin + toUrl(to)),
  push: goToPage,
  replace: replacePage,
  go: goInHistory,
}

/** Returns the current page in the router's form, from the URL and the history entry. */
export function pageNow() {
  const { pathname, search, hash } = window.location
  const { usr = null, key = 'default' } = entryNow()
  return { pathname, search, hash, state: usr, key }
}
