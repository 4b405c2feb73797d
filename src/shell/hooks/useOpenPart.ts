import { useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'

/** A reloaded page begins with its overview, though the browser still knows what was open. */
const VISIT = Math.random()

/** What is open of a page that has an overview. The phone's Back leads to the overview, not off the page. */
export function useOpenPart<Id extends string>() {
  const { key, pathname, search, state } = useLocation()
  const navigate = useNavigate()
  const openId: Id | null = state?.visit === VISIT ? state.part : null
  const [lastId, setLastId] = useState<Id | null>(null)
  if (openId !== null && openId !== lastId) setLastId(openId)

  // A second press before the overview is there would leave the page.
  const closedAt = useRef('')
  useEffect(() => {
    if (key !== closedAt.current) closedAt.current = ''
  }, [key])

  return {
    openId,
    /** For the overview: what the player comes back from. */
    lastId,
    // An address of its own: for the same one the browser notes no further visit.
    open: (part: Id) => void navigate(`${pathname}${search}#${part}`, { state: { visit: VISIT, part } }),
    close() {
      if (closedAt.current === key) return
      closedAt.current = key
      void navigate(-1)
    },
  }
}
