import { useCallback, useEffect, useRef } from 'react'
import { followAccount } from '../wallet/accountNews'

/**
 * Reads what an account owns: at first, whenever its balance may have changed without this page, and when the returned
 * function is called. A purchase whose response was lost shows up this way. `isCurrent` returns false once the player
 * has changed or a later read has begun.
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
