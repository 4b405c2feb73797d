import { BIDDING_FRAMES } from './biddingFrames'
import { TRICK_FRAMES } from './trickFrames'
import { TUTORIAL_CHAPTERS } from './tutorialChapters'
import type { TutorialFrame } from './tutorialFrame'

/** All frames of the scripted hand, in the order of play. */
export const TUTORIAL_FRAMES: readonly TutorialFrame[] = [...BIDDING_FRAMES, ...TRICK_FRAMES]

export const TUTORIAL_FRAME_COUNT = TUTORIAL_FRAMES.length

export const tutorialFrameIndex = (id: string): number => TUTORIAL_FRAMES.findIndex((frame) => frame.id === id)

/**
 * Returns the index of the frame with this id, or of the first frame of the chapter with this id; -1 if there is none.
 */
export function findTutorialFrame(id: string | null | undefined): number {
  if (!id) return -1
  const index = tutorialFrameIndex(id)
  if (index >= 0 || !TUTORIAL_CHAPTERS.some((chapter) => chapter === id)) return index
  return TUTORIAL_FRAMES.findIndex((frame) => frame.group === id)
}

export function clampTutorialFrame(value: number): number {
  if (!Number.isFinite(value)) return 0
  return Math.min(TUTORIAL_FRAME_COUNT - 1, Math.max(0, Math.floor(value)))
}
