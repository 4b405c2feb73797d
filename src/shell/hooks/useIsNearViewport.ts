import { type RefObject, useEffect, useState } from 'react'

/**
 * The second margin is for lists that scroll inside the page. Older browsers ignore it, and report the rows of such lists
 * when they become visible.
 */
const MARGINS: IntersectionObserverInit & { scrollMargin: string } = { rootMargin: '25% 0px', scrollMargin: '25% 0px' }

/** Returns whether the element has ever been visible or less than a quarter of a screen away. */
export function useIsNearViewport(element: RefObject<Element | null>): boolean {
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (isNear || !element.current) return
    const observer = new IntersectionObserver(
      (entries) => setNear(entries.some((entry) => entry.isIntersecting)),
      MARGINS,
    )
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element, isNear])
  return isNear
}
