import { useEffect, useRef } from 'react'

/**
 * A browser asks an open dialog to close by `cancel`: for Escape, and on Android for Back, which then goes nowhere else.
 * Answers what the one at hand was.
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
