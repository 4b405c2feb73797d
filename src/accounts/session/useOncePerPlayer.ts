import { useEffect, useRef } from 'react'

/**
 * Calls `run` once for each signed-in player and each new `round`. The second argument returns false as soon as the
 * result is no longer needed, because the player has changed or the component is unmounted.
 */
export function useOncePerPlayer(
  userId: string | null,
  run: (userId: string, isStill: () => boolean) => Promise<void>,
  round = 0,
) {
  const latest = useRef(run)
  latest.current = run
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again in each round
  useEffect(() => {
    if (!userId) return
    let isOver = false
    void latest.current(userId, () => !isOver)
    return () => {
      isOver = true
    }
  }, [userId, round])
}
