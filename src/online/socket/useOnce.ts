import { useEffect, useRef } from 'react'

/**
 * Does something once in a page's life, as soon as `when` holds. The wait of a moment lets a page that development
 * mounts twice do it on its second mount, whose timers and connections stay.
 */
export function useOnce(when: boolean, action: () => void): void {
  const isDone = useRef(false)
  const latest = useRef(action)
  latest.current = action
  useEffect(() => {
    if (!when || isDone.current) return
    const timer = setTimeout(() => {
      isDone.current = true
      latest.current()
    })
    return () => clearTimeout(timer)
  }, [when])
}
