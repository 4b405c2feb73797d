import { startTransition, useLayoutEffect, useRef, useState } from 'react'

/**
 * What the table has left for the next page: it can be taken only once, and a rendering may be thrown away and begun
 * anew. Null until it is taken; `take` may itself find nothing.
 */
export function useTakenOnce<T>(take: () => T): { readonly taken: T } | null {
  const [left, setLeft] = useState<{ readonly taken: T } | null>(null)
  const isTaken = useRef(false)
  useLayoutEffect(() => {
    if (isTaken.current) return
    isTaken.current = true
    const taken = take()
    startTransition(() => setLeft({ taken }))
  }, [take])
  return left
}
