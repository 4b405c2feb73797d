import { startTransition, useLayoutEffect, useRef, useState } from 'react'

/**
 * Calls `take` once and returns its result; null until then. For values that are deleted when they are read: React may
 * discard a render and repeat it, so they must not be read during a render.
 */
export function useTakeOnce<T>(take: () => T): { readonly taken: T } | null {
  const [result, setResult] = useState<{ readonly taken: T } | null>(null)
  const isTaken = useRef(false)
  useLayoutEffect(() => {
    if (isTaken.current) return
    isTaken.current = true
    const taken = take()
    startTransition(() => setResult({ taken }))
  }, [take])
  return result
}
