import { type RefObject, useEffect, useRef } from 'react'

/**
 * Moves the focus to a new element that replaces the focused one, so that keyboard and screen reader users can continue
 * there.
 */
export function useFocusOnMount<T extends HTMLElement>(isEnabled = true): RefObject<T | null> {
  const element = useRef<T>(null)
  const isWantedOnMount = useRef(isEnabled)
  useEffect(() => {
    if (isWantedOnMount.current) element.current?.focus({ preventScroll: true })
  }, [])
  return element
}
