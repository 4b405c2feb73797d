import { BIDDING_FRAMES } from './biddingFrames'
import { TRICK_FRAMES } from './trickFrames'
import { TUTORIAL_CHAPTERS } from './tutorialChapters'
import type { TutorialFrame } from './tutorialFrame'

/** One hand of 304, told in the order in which it is played. Nothing in it is left to chance. */
export const TUTORIAL_FRAMES: readonly TutorialFrame[] = [...BIDDING_FRAMES, ...TRICK_FRAMES]

export const TUTORIAL_FRAME_COUNT = TUTORIAL_FRAMES.length

export const tutorialFrameIndex = (id: string): number => TUTORIAL_FRAMES.findIndex((frame) => frame.id === id)

/** The frame that a frame's or a chapter's id names; -1 for anything else. */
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
