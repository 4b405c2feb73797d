import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { whenIdle } from '../../shell/hooks/scheduling'

// The following functions split the rendering of a table into short steps. The browser can handle input between the
// steps, and a phone shows the hand 20 ms sooner.

/** Returns `value` one frame late. For parts of the table that may render after the cards. */
export function useNextFrame<T>(value: T): T {
  const [shown, show] = useState(value)
  const latest = useRef(value)
  latest.current = value
  const isBehind = shown !== value
  // `value` is not a dependency, because quick changes would then postpone the update. The callback reads the latest
  // value anyway.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change during the last frame needs another one
  useEffect(
    () => (isBehind ? afterFrame(() => startTransition(() => show(() => latest.current))) : undefined),
    [isBehind, shown],
  )
  return shown
}

/** Returns false for the given number of frames after mounting, then true. */
export function useVisibleAfterFrames(frames = 1): boolean {
  const [shown, setShown] = useState(0)
  useEffect(
    () => (shown < frames ? afterFrame(() => startTransition(() => setShown(shown + 1))) : undefined),
    [shown, frames],
  )
  return shown >= frames
}

/** Renders its children a few frames later, which splits the first render of the table into several short ones. */
export function Deferred({ frames, children }: { frames?: number; children: ReactNode }): ReactNode {
  return useVisibleAfterFrames(frames) && children
}

/** After this time the next component is rendered even if the browser is not idle. */
const IDLE_TIMEOUT_MS = 300
let renderQueue: Promise<unknown> = Promise.resolve()

/**
 * Renders its children when the browser is idle, one component at a time. Used for player photos, which would delay the
 * hand on a phone by 55 ms.
 */
export function RenderWhenIdle({ children }: { children: ReactNode }): ReactNode {
  const [isRendered, setRendered] = useState(false)
  useEffect(() => {
    let isUnmounted = false
    renderQueue = renderQueue.then(async () => {
      if (isUnmounted) return
      await whenIdle(IDLE_TIMEOUT_MS)
      if (!isUnmounted) setRendered(true)
    })
    return () => {
      isUnmounted = true
    }
  }, [])
  return isRendered && children
}
