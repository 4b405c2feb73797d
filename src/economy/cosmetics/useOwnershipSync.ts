import { useCallback, useEffect, useRef } from 'react'
import { followAccount } from '../wallet/accountNews'

/**
 * Calls `read` on mount, whenever the account may have changed elsewhere, and when the returned function is called.
 * Reading again also reveals purchases whose response was lost. `isCurrent` returns false once the player has changed
 * or a later read has begun.
 */
export function useOwnershipSync(
  userId: string | null,
  read: (userId: string, isCurrent: () => boolean) => Promise<void>,
): () => void {
  const latestRead = useRef(read)
  latestRead.current = read
  const reads = useRef(0)
  const sync = useCallback(() => {
    const number = ++reads.current
    if (userId) void latestRead.current(userId, () => reads.current === number)
  }, [userId])
  useEffect(() => {
    sync()
    const unsubscribe = followAccount(sync)
    return () => {
      unsubscribe()
      reads.current++
    }
  }, [sync])
  return sync
}
