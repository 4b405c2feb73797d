import { useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'

/**
 * Random id of this page load. It is saved in history entries, so that after a reload the page shows its overview
 * instead of the part that was open before.
 */
const PAGE_LOAD_ID = Math.random()

/** Keys of the history entries whose previous entry shows the overview of the same page. */
const keysAboveOverview = new Set<string>()

/**
 * Manages which part of a page is open, for pages with an overview of several parts. Back closes the open part and
 * shows the overview instead of leaving the page. `idFromUrl` is the part that the URL opens, for example with
 * `?focus=daily`.
 */
export function useOpenPart<Id extends string>(idFromUrl: Id | null = null) {
  const { key, pathname, search, hash, state } = useLocation()
  const navigate = useNavigate()
  const isOpen = state?.visit === PAGE_LOAD_ID
  const openId: Id | null = isOpen ? state.part : idFromUrl
  /** Nesting level of the open part. */
  const depth: number = isOpen ? state.depth : 0
  /**
   * Number of history entries for parts that were open before a reload. These entries are skipped, because Back would
   * have no visible effect on them.
   */
  const staleEntryCount: number = state?.visit && !isOpen ? state.depth : 0
  useEffect(() => {
    if (staleEntryCount > 0) navigate(-staleEntryCount)
  }, [staleEntryCount, navigate])
  /**
   * Key of the history entry with which the player entered the page. The entry below it belongs to another page, not to
   * the overview.
   */
  const [firstEntryKey] = useState(key)
  useEffect(() => {
    if (idFromUrl !== null && key !== firstEntryKey) keysAboveOverview.add(key)
  }, [idFromUrl, key, firstEntryKey])
  const [lastId, setLastId] = useState<Id | null>(null)
  if (openId !== null && openId !== lastId) setLastId(openId)

  // Ignores a second click until the page has handled the first one.
  const lastMovedKey = useRef('')
  useEffect(() => {
    if (key !== lastMovedKey.current) lastMovedKey.current = ''
  }, [key])
  function move(changePart: () => unknown) {
    if (lastMovedKey.current === key) return
    lastMovedKey.current = key
    changePart()
  }

  // Each part gets its own URL hash, because navigating to an unchanged URL adds no history entry.
  const show = (part: Id, depth: number, replace: boolean) =>
    move(() => {
      // A shared link can contain the part's hash while the overview is shown. The hash is removed first, so that the
      // URL changes.
      if (!replace && hash === `#${part}`) window.history.replaceState(window.history.state, '', `${pathname}${search}`)
      navigate(`${pathname}${search}#${part}`, { replace, state: { visit: PAGE_LOAD_ID, part, depth } })
    })

  const goBack = (steps: number) =>
    move(() => (isOpen || keysAboveOverview.has(key) ? navigate(-steps) : navigate(pathname, { replace: true })))

  return {
    openId,
    /** The part that was open last, which the overview can highlight. */
    lastId,
    open: (part: Id) => show(part, depth + 1, false),
    /** Replaces the open part, so that Back does not return to it. */
    openInstead: (part: Id) => show(part, depth, true),
    close: () => goBack(1),
    /** Returns to the overview from any nesting level. */
    closeAll: () => goBack(depth || 1),
  }
}
