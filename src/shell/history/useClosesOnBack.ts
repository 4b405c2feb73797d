import { useEffect, useRef } from 'react'
import { openOverPage } from './pageHistory'

/** While something lies open over a page, Back closes it and leaves the page where it is. */
export function useClosesOnBack(isOpen: boolean, close: () => void): void {
  const latest = useRef(close)
  latest.current = close
  useEffect(() => (isOpen ? openOverPage(() => latest.current()) : undefined), [isOpen])
}
