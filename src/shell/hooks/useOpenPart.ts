import { useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'

/** A reloaded page begins with its overview, though the browser still knows what was open. */
const VISIT = Math.random()

/** The entries of this visit that lie above their page's overview, also for a player who comes back to one from elsewhere. */
const aboveOverview = new Set<string>()

/**
 * What is open of a page that has an overview. The phone's Back leads to the overview, not off the page.
 * `addressed` is what the page's own address opens, as `?focus=daily` does.
 */
export function useOpenPart<Id extends string>(addressed: Id | null = null) {
  const { key, pathname, search, hash, state } = useLocation()
  const navigate = useNavigate()
  const isOpen = state?.visit === VISIT
  const openId: Id | null = isOpen ? state.part : addressed
  /** How many parts lie open, one within the other. */
  const depth: number = isOpen ? state.depth : 0
  /** Of an earlier visit nothing is open any more. Its entries would only make Back seem dead. */
  const spent: number = state?.visit && !isOpen ? state.depth : 0
  useEffect(() => {
    if (spent > 0) navigate(-spent)
  }, [spent, navigate])
  /** Behind the address by which the player came lies another page. */
  const [arrivalKey] = useState(key)
  useEffect(() => {
    if (addressed !== null && key !== arrivalKey) aboveOverview.add(key)
  }, [addressed, key, arrivalKey])
  const [lastId, setLastId] = useState<Id | null>(null)
  if (openId !== null && openId !== lastId) setLastId(openId)

  // A second press before the page has followed the first would go too far.
  const movedFrom = useRef('')
  useEffect(() => {
    if (key !== movedFrom.current) movedFrom.current = ''
  }, [key])
  function move(go: () => unknown) {
    if (movedFrom.current === key) return
    movedFrom.current = key
    go()
  }

  // An address of its own: for the same one the browser notes no further visit.
  const show = (part: Id, depth: number, replace: boolean) =>
    move(() => {
      // A shared link may have brought the part's address along, though the overview stands.
      if (!replace && hash === `#${part}`) window.history.replaceState(window.history.state, '', `${pathname}${search}`)
      navigate(`${pathname}${search}#${part}`, { replace, state: { visit: VISIT, part, depth } })
    })

  const goBack = (steps: number) =>
    move(() => (isOpen || aboveOverview.has(key) ? navigate(-steps) : navigate(pathname, { replace: true })))

  return {
    openId,
    /** For the overview: what the player comes back from. */
    lastId,
    open: (part: Id) => show(part, depth + 1, false),
    /** In place of what is open, to which Back then does not lead. */
    openInstead: (part: Id) => show(part, depth, true),
    close: () => goBack(1),
    /** Back to the overview, from however deep. */
    closeAll: () => goBack(depth || 1),
  }
}
