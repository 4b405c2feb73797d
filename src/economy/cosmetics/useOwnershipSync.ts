import { useCallback, useEffect, useRef } from 'react'
import { subscribeToAccountChanges } from '../wallet/accountChanges'

/**
 * Calls `read` to reload the account's items: on mount, whenever the account may have changed elsewhere, and when the
 * returned function is called. A reload also reveals purchases whose response was lost. `isCurrent` returns false once
 * `userId` has changed or a later reload has begun.
 */
export function useOwnershipSync(
  userId: string | null,
  read: (userId: string, isCurrent: () => boolean) => Promise<void>,
): () => void {
  const latestRead = useRef(read)
  latestRead.current = read
  const readCount = useRef(0)
  const sync = useCallback(() => {
    const readNumber = ++readCount.current
    if (userId) void latestRead.current(userId, () => readCount.current === readNumber)
  }, [userId])
  useEffect(() => {
    sync()
    const unsubscribe = subscribeToAccountChanges(sync)
    return () => {
      unsubscribe()
      readCount.current++
    }
  }, [sync])
  return sync
}
