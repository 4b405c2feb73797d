/** A finger that may move the row of sections sideways. It has to make up its mind first. */
export type Drag = {
  readonly active: boolean
  readonly startX: number
  readonly startY: number
  readonly deltaX: number
  readonly axisLocked: 'x' | 'y' | null
}

export const AT_REST: Drag = Object.freeze({ active: false, startX: 0, startY: 0, deltaX: 0, axisLocked: null })

/** Smaller moves are a trembling finger. */
const SLACK_PX = 8

export const beginDrag = (x: number, y: number): Drag => ({ ...AT_REST, active: true, startX: x, startY: y })

export function moveDrag(drag: Drag, x: number, y: number): Drag {
  const [dx, dy] = [x - drag.startX, y - drag.startY]
  const isDecided = drag.axisLocked !== null || Math.abs(dx) > SLACK_PX || Math.abs(dy) > SLACK_PX
  const axisLocked = drag.axisLocked ?? (isDecided ? (Math.abs(dx) >= Math.abs(dy) ? 'x' : 'y') : null)
  return { ...drag, axisLocked, deltaX: axisLocked === 'y' ? 0 : dx }
}

/** The section to show when the finger is lifted. */
export function sectionAfter({ axisLocked, deltaX }: Drag, width: number, index: number, count: number): number {
  const threshold = Math.max(36, 0.18 * (width || 1))
  if (axisLocked !== 'x' || Math.abs(deltaX) <= threshold) return index
  return Math.min(count - 1, Math.max(0, index + (deltaX < 0 ? 1 : -1)))
}

/** How far the row follows the finger; beyond its ends it pulls back like rubber. */
export function dragOffset({ active, axisLocked, deltaX }: Drag, index: number, count: number): number {
  if (!active || axisLocked !== 'x') return 0
  const isBeyondEnd = deltaX > 0 ? index === 0 : index === count - 1
  return isBeyondEnd ? deltaX * 0.35 : deltaX
}
