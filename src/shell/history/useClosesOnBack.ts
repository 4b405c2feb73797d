import { useEffect, useRef } from 'react'
import { registerOverlay } from './pageHistory'

/** While `isOpen` is true, Back calls `close` instead of leaving the page. */
export function useClosesOnBack(isOpen: boolean, close: () => void): void {
  const latest = useRef(close)
  latest.current = close
  useEffect(() => (isOpen ? registerOverlay(() => latest.current()) : undefined), [isOpen])
}
