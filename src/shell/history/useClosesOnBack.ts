import { useEffect, useRef } from 'react'

/** How to close what lies open over the page; the last one lies on top. */
export const openOverPage: (() => void)[] = []

/** What `pageHistory.ts` hears once it is there. */
export const overPage = {
  /** Something has opened or closed. */
  changed() {},
  /** The browser has moved; the router has not heard of it yet. */
  moved(_event: PopStateEvent) {},
}

/** While something lies open over a page, Back closes it and leaves the page where it is. */
export function useClosesOnBack(isOpen: boolean, close: () => void): void {
  const latest = useRef(close)
  latest.current = close
  useEffect(() => {
    if (!isOpen) return
    const closeIt = () => latest.current()
    openOverPage.push(closeIt)
    overPage.changed()
    return () => {
      openOverPage.splice(openOverPage.indexOf(closeIt), 1)
      overPage.changed()
    }
  }, [isOpen])
}
