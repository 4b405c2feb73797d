import { useEffect, useRef } from 'react'

/**
 * Runs `action` once, as soon as `condition` is true. In development React mounts components twice and cleans up the
 * first mount. The microtask delays the action until the second mount, so that its timers and connections are kept. A
 * timer would take up to a second while the page is hidden.
 */
export function useRunOnce(condition: boolean, action: () => void): void {
  const isDone = useRef(false)
  const latest = useRef(action)
  latest.current = action
  useEffect(() => {
    if (!condition || isDone.current) return
    let isCurrent = true
    queueMicrotask(() => {
      if (!isCurrent) return
      isDone.current = true
      latest.current()
    })
    return () => {
      isCurrent = false
    }
  }, [condition])
}
