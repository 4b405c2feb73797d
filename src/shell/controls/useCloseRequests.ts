import { useEffect, useRef } from 'react'

/**
 * Browsers send `cancel` to an open dialog for Escape and, on Android, for Back. The returned function returns the
 * cause of the current `cancel` event.
 */
export function useCloseRequests(): () => 'escape' | 'back' {
  const isEscape = useRef(false)
  useEffect(() => {
    const noteKey = ({ key }: KeyboardEvent) => {
      isEscape.current = key === 'Escape'
    }
    document.addEventListener('keydown', noteKey, true)
    return () => document.removeEventListener('keydown', noteKey, true)
  }, [])
  return () => {
    const request = isEscape.current ? 'escape' : 'back'
    isEscape.current = false
    return request
  }
}
