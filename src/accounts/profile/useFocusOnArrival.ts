import { type RefObject, useEffect, useRef } from 'react'

/** For what takes the place of the element that had the focus: keyboards and screen readers go on from here. */
export function useFocusOnArrival<T extends HTMLElement>(isWanted = true): RefObject<T | null> {
  const element = useRef<T>(null)
  const atFirst = useRef(isWanted)
  useEffect(() => {
    if (atFirst.current) element.current?.focus({ preventScroll: true })
  }, [])
  return element
}
