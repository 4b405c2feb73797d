import { useEffect, useRef } from 'react'
import { closeOnBack } from './pageHistory'

/** While something lies open over a page, Back closes it and leaves the page where it is. */
export function useClosesOnBack(isOpen: boolean, close: () => void): void {
  const latest = useRef(close)
  latest.current = close
  useEffect(() => (isOpen ? closeOnBack(() => latest.current()) : undefined), [isOpen])
}
