import { useEffect, useRef } from 'react'

/**
 * Calls `run` once for each signed-in player, and again whenever `round` changes. `isCurrent` returns false as soon as
 * the result is no longer needed, for example because another player has signed in.
 */
export function useOncePerPlayer(
  userId: string | null,
  run: (userId: string, isCurrent: () => boolean) => Promise<void>,
  round = 0,
) {
  const latestRun = useRef(run)
  latestRun.current = run
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again in each round
  useEffect(() => {
    if (!userId) return
    let isCancelled = false
    void latestRun.current(userId, () => !isCancelled)
    return () => {
      isCancelled = true
    }
  }, [userId, round])
}
