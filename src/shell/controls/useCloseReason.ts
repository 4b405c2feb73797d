import { useEffect, useRef } from 'react'

/**
 * Browsers send `cancel` to an open dialog for Escape and, on Android, for Back. The returned function returns the
 * cause of the current `cancel` event.
 */
export function useCloseReason(): () => 'escape' | 'back' {
  const isEscape = useRef(false)
  useEffect(() => {
    const recordKey = ({ key }: KeyboardEvent) => {
      isEscape.current = key === 'Escape'
    }
    document.addEventListener('keydown', recordKey, true)
    return () => document.removeEventListener('keydown', recordKey, true)
  }, [])
  return () => {
    const reason = isEscape.current ? 'escape' : 'back'
    isEscape.current = false
    return reason
  }
}
