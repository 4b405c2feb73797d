import { createPath, NavigationType, type Navigator, type To } from 'react-router'
import { notifyListeners } from '../hooks/notifyListeners'
import { REFERRAL_PARAMETER } from '../sharing/referralParameter'
import { canAddHistoryEntry } from './canAddHistoryEntry'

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
  /** URL of the page in the previous history entry. Unknown for the first page after the application was opened. */
  below?: string
}
type HistoryLocation = Entry & { href: string }

const currentEntry = (): Entry => window.history.state ?? {}
const currentLocation = (): HistoryLocation => ({ ...currentEntry(), href: window.location.href })
const currentOverlayCount = () => currentEntry().over ?? 0

/** The location after the last known navigation. Null before the first page and in tests without a history. */
let lastLocation: HistoryLocation | null = null

/** Functions that close the open overlays. The topmost overlay is last. */
const openOverlays: (() => void)[] = []

type PendingNavigation = {
  /**
   * Expected location after a navigation that only removes the history entries of overlays. Null if the navigation
   * leaves the page.
   */
  to: HistoryLocation | null
  /** Page changes that were requested during this navigation. They are repeated when the navigation has finished. */
  queuedNavigations: (() => void)[]
}
/** The navigation that `history.go()` has started, but not yet finished. */
let pendingNavigation: PendingNavigation | null = null

/**
 * After this time a navigation counts as finished, even without an event from the browser. Browsers send no event if
 * there is no entry to go back to. On slow phones a navigation can take seconds.
 */
export const NAVIGATION_TIMEOUT_MS = 5000

function goBack(steps: number, to: PendingNavigation['to']): void {
  const navigation: PendingNavigation = { to, queuedNavigations: [] }
  pendingNavigation = navigation
  setTimeout(() => {
    if (pendingNavigation === navigation) pendingNavigation = null
  }, NAVIGATION_TIMEOUT_MS)
  window.history.go(-steps)
}

function writeEntry(method: 'pushState' | 'replaceState', entry: Entry, url?: string): void {
  window.history[method](entry, '', url)
  if (lastLocation) lastLocation = currentLocation()
}

/**
 * True if the page was replaced while an overlay was open. The entry below the overlay then still belongs to the old
 * page.
 */
let hasStaleEntryBelow = false

function enterPage(method: 'pushState' | 'replaceState', page: Entry, url: string): void {
  const overlayCount = currentOverlayCount()
  // Goes back to the entry of the replaced page, so that the new page takes its place. Otherwise Back would lead from
  // the new page to the replaced one.
  if (method === 'pushState' && overlayCount > 0 && hasStaleEntryBelow && !pendingNavigation)
    goBack(overlayCount, { ...currentLocation(), over: 0 })
  if (pendingNavigation?.to) pendingNavigation.queuedNavigations.push(() => enterPage(method, page, url))
  if (method === 'replaceState') {
    if (overlayCount > 0) hasStaleEntryBelow = true
    writeEntry(method, { ...page, over: overlayCount }, url)
  } else {
    // If an overlay is open on the previous page, the new page reuses the overlay's history entry.
    writeEntry(pendingNavigation?.to || overlayCount > 0 ? 'replaceState' : 'pushState', { ...page, over: 0 }, url)
    window.history.scrollRestoration = 'auto'
  }
}

/** Adds or removes history entries until each open overlay has exactly one. */
function syncHistory(): void {
  if (pendingNavigation || !lastLocation) return
  const surplusEntries = currentOverlayCount() - openOverlays.length
  if (surplusEntries > 0) goBack(surplusEntries, { ...currentLocation(), over: openOverlays.length })
  if (surplusEntries >= 0 || !canAddHistoryEntry(scheduleSync)) return
  // Closing a menu may scroll the page. With "auto", the browser would then restore the old scroll position.
  window.history.scrollRestoration = 'manual'
  try {
    while (currentOverlayCount() < openOverlays.length)
      writeEntry('pushState', { ...currentEntry(), over: currentOverlayCount() + 1 })
  } catch {
    // Some browsers limit how many history entries a page can add within 30 seconds. Without an entry for the overlay,
    // Back leaves the page.
  }
}

/** Updates the history after the current event, because one overlay often opens while another one closes. */
const scheduleSync = () => void setTimeout(syncHistory, 0)

/** Restores the page's URL and state, which may have changed while an overlay was open. */
function restorePage({ key, usr, href }: HistoryLocation): void {
  if (window.location.href !== href || currentEntry().key !== key)
    writeEntry('replaceState', { ...currentEntry(), key, usr }, href)
}

/** True if the last navigation was Back. */
let isAfterBack = false

/** Whether the application has shown another page before this one, to which Back leads. */
export const hasPreviousPage = () => (currentEntry().idx ?? 0) > 0

/** Returns the URL of the page from which the player opened this one. Undefined if that was not a page of this game. */
export const previousUrl = () => currentEntry().below

/** Whether the last navigation was Back, and there is an earlier page to which Back can lead next. */
export const canContinueBack = () => isAfterBack && hasPreviousPage()

function handlePopState({ isTrusted }: PopStateEvent): void {
  const from = lastLocation
  // For a link to an anchor on the same page, the browser itself adds an entry, which has no page number yet.
  if (currentEntry().idx === undefined) writeEntry('replaceState', { ...currentEntry(), idx: (from?.idx ?? 0) + 1 })
  lastLocation = currentLocation()
  // An untrusted event comes from a script that has changed the URL; the browser itself has not navigated.
  if (!isTrusted) {
    notify(NavigationType.Pop)
    return
  }

  const finishedNavigation = pendingNavigation
  pendingNavigation = null
  const overlayCount = currentOverlayCount()
  if (overlayCount === 0) {
    hasStaleEntryBelow = false
    window.history.scrollRestoration = 'auto'
  }
  if (
    finishedNavigation?.to &&
    finishedNavigation.to.idx === lastLocation.idx &&
    finishedNavigation.to.over === overlayCount
  ) {
    restorePage(finishedNavigation.to)
    for (const repeatNavigation of finishedNavigation.queuedNavigations) repeatNavigation()
    scheduleSync()
    return
  }
  const isSamePage = from?.idx === lastLocation.idx
  if (from && isSamePage) restorePage(from)
  const overlaysToClose = isSamePage && !finishedNavigation ? (from?.over ?? 0) - overlayCount : 0
  if (overlaysToClose > 0) for (const close of openOverlays.slice(-overlaysToClose).reverse()) close()
  else {
    isAfterBack = (lastLocation.idx ?? 0) < (from?.idx ?? 0)
    notify(NavigationType.Pop)
  }
  // Adds a new entry for overlays that refused to close, and skips entries of overlays that were closed earlier.
  if (overlaysToClose > 0 || overlayCount > 0) scheduleSync()
}

const navigationListeners = new Set<(navigationType: NavigationType) => void>()

function notify(navigationType: NavigationType): void {
  notifyListeners(navigationListeners, navigationType)
}

/** Calls `listener` on each navigation to another page or URL. Returns a function that removes the listener. */
export function onNavigation(listener: (navigationType: NavigationType) => void): () => void {
  navigationListeners.add(listener)
  return () => void navigationListeners.delete(listener)
}

/**
 * Calls `listener` when Back or Forward changes the page. Not called if Back only closes an overlay. Returns a function
 * that removes the listener.
 */
export const onBackOrForward = (listener: () => void) =>
  onNavigation((navigationType) => navigationType === NavigationType.Pop && listener())

/** Starts the history handling. Call it once, when the application starts. */
export function startPageHistory(): void {
  if (currentEntry().idx === undefined) writeEntry('replaceState', { ...currentEntry(), idx: 0 })
  lastLocation = currentLocation()
  window.addEventListener('popstate', handlePopState)
  // Removes entries of overlays that were open before the page was reloaded.
  scheduleSync()
}

/** Registers an open overlay, which Back closes by calling `close`. Returns a function that removes the overlay. */
export function registerOverlay(close: () => void): () => void {
  openOverlays.push(close)
  scheduleSync()
  return () => {
    openOverlays.splice(openOverlays.indexOf(close), 1)
    scheduleSync()
  }
}

/** Changes the URL of the current page without a navigation. */
export const replaceUrl = (url: string) => writeEntry('replaceState', currentEntry(), url)

const toUrl = (to: To) => (typeof to === 'string' ? to : createPath(to))

/** Compares two URLs. A friend's invite code, which some pages keep in their URL, makes no difference. */
function isSameUrl(...urls: [string, string]): boolean {
  const [first, second] = urls.map((text) => {
    const url = new URL(text, window.location.href)
    url.searchParams.delete(REFERRAL_PARAMETER)
    return url.href
  })
  return first === second
}
const newEntryState = (usr: unknown): Entry => ({ usr, key: Math.random().toString(36).slice(2, 10) })

export function goToPage(to: To, state?: unknown): void {
  const url = toUrl(to)
  // If the URL is already open, for example after a double click on a link, no entry is added. Otherwise Back would
  // reopen the same page.
  if (isSameUrl(url, window.location.href)) {
    replacePage(to, state)
    return
  }
  isAfterBack = false
  try {
    const below = window.location.href
    enterPage('pushState', { ...newEntryState(state), idx: (currentEntry().idx ?? 0) + 1, below }, url)
  } catch {
    // Some browsers limit how many history entries a page can add within 30 seconds. `location.assign` opens the new
    // page nevertheless, by reloading the application.
    window.location.assign(url)
  }
  notify(NavigationType.Push)
}

function replacePage(to: To, state?: unknown): void {
  const url = toUrl(to)
  const { idx = 0, below } = currentEntry()
  isAfterBack = false
  const isPageBelow = below !== undefined && isSameUrl(below, url)
  if (isPageBelow && !pendingNavigation) {
    // The previous history entry already belongs to the new page, for example to the lobby after a match that was
    // started there. The entries of the current page and its overlays are therefore marked as those of closed overlays,
    // and removed.
    const surplusEntries = currentOverlayCount() + 1
    writeEntry('replaceState', { ...newEntryState(state), idx: idx - 1, over: surplusEntries }, url)
    goBack(surplusEntries, { ...currentLocation(), over: 0 })
  } else enterPage('replaceState', { ...newEntryState(state), idx, below }, url)
  notify(NavigationType.Replace)
}

/** Like `history.go`, but skips the entries of open overlays when going back. */
export function goInHistory(delta: number): void {
  const overlayCount = delta < 0 ? currentOverlayCount() : 0
  if (pendingNavigation?.to) pendingNavigation.queuedNavigations.push(() => goInHistory(delta))
  else if (overlayCount > 0) goBack(overlayCount - delta, null)
  else window.history.go(delta)
}

/** Adds a second history entry for the current page, so that the next Back does not leave the page. */
export function addEntry(extraState: Record<string, unknown>): void {
  const entry = currentEntry()
  const { href } = window.location
  enterPage('pushState', { ...entry, ...extraState, idx: (entry.idx ?? 0) + 1, below: href }, href)
  // Open overlays stay open and need entries above the new one.
  if (openOverlays.length > 0) scheduleSync()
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
export function currentPage() {
  const { pathname, search, hash } = window.location
  const { usr = null, key = 'default' } = currentEntry()
  return { pathname, search, hash, state: usr, key }
}
