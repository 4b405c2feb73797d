import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { quietMoment } from '../../shell/hooks/moments'

// What comes later is drawn in small steps: a touch is answered between them, and a phone shows the hand 20 ms sooner.

/** Follows a value one frame behind: what nobody sees come later is drawn when the phone has done with the cards. */
export function useNextFrame<T>(value: T): T {
  const [shown, show] = useState(value)
  const latest = useRef(value)
  latest.current = value
  const isBehind = shown !== value
  // A frame that is asked for takes whatever is newest then: changes in quick succession never put it off.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change that came with the last frame needs one more
  useEffect(
    () => (isBehind ? afterFrame(() => startTransition(() => show(() => latest.current))) : undefined),
    [isBehind, shown],
  )
  return shown
}

/** False in the frame in which a piece comes, and for as many as it is to wait; then true. */
export function useFrameShown(frames = 1): boolean {
  const [shown, count] = useState(0)
  useEffect(
    () => (shown < frames ? afterFrame(() => startTransition(() => count(shown + 1))) : undefined),
    [shown, frames],
  )
  return shown >= frames
}

/** Comes some frames after what it stands in, so that a whole table is not drawn in one piece. */
export function Later({ frames, children }: { frames?: number; children: ReactNode }): ReactNode {
  return useFrameShown(frames) && children
}

/** Longer than this nobody waits for a browser that is always busy. */
const TURN_WITHIN_MS = 300
let lastTurn: Promise<unknown> = Promise.resolve()

/** Comes when the browser has time, and never together with another. Without it faces keep a phone's hand 55 ms longer. */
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
