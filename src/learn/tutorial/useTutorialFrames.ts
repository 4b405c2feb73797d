/*
 * Keeps an index into `TUTORIAL_FRAMES`, reports each change of it to the caller and moves on by
 * timer or through the returned `advance`.
 */
import { useCallback, useEffect, useRef, useState } from 'react'
import type { TutorialFrame } from './tutorialFrame'
import { clampTutorialFrame, TUTORIAL_FRAMES } from './tutorialScript'

const MIN_FRAME_MS = 60

/**
 * Manages the current step of the tutorial. Steps with a delay advance by themselves, unless a dialog covers the table.
 */
export function useTutorialFrames(
  start: number,
  isCovered: boolean,
  onFrameChange?: (index: number, frame: TutorialFrame) => void,
) {
  const [index, setIndex] = useState(() => clampTutorialFrame(start))
  const frame = TUTORIAL_FRAMES[index]
  // Two calls before the next render move one step, since both add 1 to the same index.
  const advance = useCallback(() => setIndex(clampTutorialFrame(index + 1)), [index])

  const lastReported = useRef(-1)
  useEffect(() => {
    // The effect has no dependency list and runs after every render. This check limits it to one
    // report per change of index.
    if (lastReported.current === index) return
    lastReported.current = index
    onFrameChange?.(index, frame)
  })

  useEffect(() => {
    if (frame.trigger.kind !== 'auto' || isCovered) return
    const timer = setTimeout(advance, Math.max(MIN_FRAME_MS, frame.trigger.delayMs))
    return () => clearTimeout(timer)
  }, [frame, advance, isCovered])

  return { index, frame, advance }
}
