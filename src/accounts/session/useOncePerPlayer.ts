import { useEffect, useRef } from 'react'

/**
 * Does something once for each player who is signed in while the screen is open, and again with each new `round`.
 * `isStill` tells whether an answer is still wanted: no longer when the player has changed, has left, or the screen has.
 */
export function useOncePerPlayer(
  userId: string | null,
  run: (userId: string, isStill: () => boolean) => Promise<void>,
  round = 0,
) {
  const latest = useRef(run)
  latest.current = run
  // biome-ignore lint/correctness/useExhaustiveDependencies: each round runs anew
  useEffect(() => {
    if (!userId) return
    let isOver = false
    void latest.current(userId, () => !isOver)
    return () => {
      isOver = true
    }
  }, [userId, round])
}
