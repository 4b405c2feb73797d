import { useEffect, useState } from 'react'

/** Returns the whole seconds until a deadline: 0 after it, null without one. Renders once per second. */
export function useSecondsLeft(deadlineMs: number | null | undefined, now: () => number = Date.now): number | null {
  const left = deadlineMs == null ? null : Math.max(0, Math.ceil((deadlineMs - now()) / 1000))
  const [, redraw] = useState(0)
  useEffect(() => {
    if (deadlineMs == null) return
    let timer: ReturnType<typeof setTimeout>
    const tick = () => {
      const remainingMs = deadlineMs - now()
      redraw((count) => count + 1)
      if (remainingMs > 0) timer = setTimeout(tick, remainingMs % 1000 || 1000)
    }
    const remainingMs = deadlineMs - now()
    if (remainingMs > 0) timer = setTimeout(tick, remainingMs % 1000 || 1000)
    return () => clearTimeout(timer)
  }, [deadlineMs, now])
  return left
}
