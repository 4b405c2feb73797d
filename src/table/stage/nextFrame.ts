import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { quietMoment } from '../../shell/hooks/moments'

// The following functions split the rendering of a table into short steps. The browser can handle input between the
// steps, and a phone shows the hand 20 ms sooner.

/** Returns `value` one frame late. For parts of the table that may render after the cards. */
export function useNextFrame<T>(value: T): T {
  const [shown, show] = useState(value)
  const latest = useRef(value)
  latest.current = value
  const isBehind = shown !== value
  // The callback reads the latest value, so quick changes do not postpone it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change during the last frame needs another one
  useEffect(
    () => (isBehind ? afterFrame(() => startTransition(() => show(() => latest.current))) : undefined),
    [isBehind, shown],
  )
  return shown
}

/** Returns false for the given number of frames after mounting, then true. */
export function useFrameShown(frames = 1): boolean {
  const [shown, count] = useState(0)
  useEffect(
    () => (shown < frames ? afterFrame(() => startTransition(() => count(shown + 1))) : undefined),
    [shown, frames],
  )
  return shown >= frames
}

/** Renders its children a few frames later, which splits the first render of the table into several short ones. */
export function Later({ frames, children }: { frames?: number; children: ReactNode }): ReactNode {
  return useFrameShown(frames) && children
}

/** After this time the next component is rendered even if the browser is not idle. */
const TURN_WITHIN_MS = 300
let lastTurn: Promise<unknown> = Promise.resolve()

/**
 * Renders its children when the browser is idle, one component at a time. Used for player photos, which would delay the
 * hand on a phone by 55 ms.
 */
export function InTurn({ children }: { children: ReactNode }): ReactNode {
  const [isHere, come] = useState(false)
  useEffect(() => {
    let hasLeft = false
    lastTurn = lastTurn.then(async () => {
      if (hasLeft) return
      await quietMoment(TURN_WITHIN_MS)
      if (!hasLeft) come(true)
    })
    return () => {
      hasLeft = true
    }
  }, [])
  return isHere && children
}
