/**
 * A swipe across the sections. `axisLocked` is set once the direction is clear; only horizontal swipes move the
 * sections.
 */
export type Drag = {
  readonly active: boolean
  readonly startX: number
  readonly startY: number
  readonly deltaX: number
  readonly axisLocked: 'x' | 'y' | null
}

export const NO_DRAG: Drag = Object.freeze({ active: false, startX: 0, startY: 0, deltaX: 0, axisLocked: null })

/** Pointer movements up to this distance do not count as a swipe. */
const MIN_SWIPE_PX = 8

export const beginDrag = (x: number, y: number): Drag => ({ ...NO_DRAG, active: true, startX: x, startY: y })

export function moveDrag(drag: Drag, x: number, y: number): Drag {
  const [dx, dy] = [x - drag.startX, y - drag.startY]
  const isDecided = drag.axisLocked !== null || Math.abs(dx) > MIN_SWIPE_PX || Math.abs(dy) > MIN_SWIPE_PX
  const axisLocked = drag.axisLocked ?? (isDecided ? (Math.abs(dx) >= Math.abs(dy) ? 'x' : 'y') : null)
  return { ...drag, axisLocked, deltaX: axisLocked === 'y' ? 0 : dx }
}

/** Returns the index of the section to show after the swipe. */
export function sectionAfterSwipe({ axisLocked, deltaX }: Drag, width: number, index: number, count: number): number {
  const threshold = Math.max(36, 0.18 * (width || 1))
  if (axisLocked !== 'x' || Math.abs(deltaX) <= threshold) return index
  return Math.min(count - 1, Math.max(0, index + (deltaX < 0 ? 1 : -1)))
}

/** Returns how far the sections move during a swipe. Beyond the first and last section the movement is reduced. */
export function dragOffset({ active, axisLocked, deltaX }: Drag, index: number, count: number): number {
  if (!active || axisLocked !== 'x') return 0
  const isBeyondEnd = deltaX > 0 ? index === 0 : index === count - 1
  return isBeyondEnd ? deltaX * 0.35 : deltaX
}
