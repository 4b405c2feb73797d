/** The time in which a dragged card covers about two thirds of its distance to the pointer. */
const MOVEMENT_INERTIA_MS = 28
/** The time in which a dragged card completes about two thirds of a rotation or a change of its size. */
const ROTATION_INERTIA_MS = 70
/** How far a dragged card tilts, in degrees, if it moves sideways by one artboard pixel per millisecond. */
const TILT_PER_SPEED = 9
const MAX_TILT = 13
const DRAGGED_SCALE = 1.08
/** The scale of a dragged card above the trick area, where cards are smaller. */
export const OVER_TRICK_SCALE = 0.72

const CONFIRMATION_WAIT_MS = 700

const clamp = (value: number, limit: number) => Math.max(-limit, Math.min(limit, value))

/**
 * Animates a dragged card, which follows the pointer with some inertia and tilts as it moves. Each frame changes only
 * the card's transform, and no frames are requested while the card does not move.
 */
export class DraggedCardAnimation {
  private readonly element: HTMLElement
  private readonly angle: number
  private readonly isMotionReduced: boolean
  private target = { x: 0, y: 0, scale: DRAGGED_SCALE }
  private x = 0
  private y = 0
  private scale = 1
  private rotationDeg = 0
  private frame = 0
  private lastMs: number | null = null

  /** `angle` is the card's angle in the fan, in degrees. `isMotionReduced` disables the inertia and the tilt. */
  constructor(element: HTMLElement, angle: number, isMotionReduced: boolean) {
    this.element = element
    this.angle = angle
    this.isMotionReduced = isMotionReduced
    element.style.transition = 'none'
  }

  /** `x` and `y` are the distance from the start of the drag, in artboard pixels. */
  moveTo(x: number, y: number, isOver: boolean): void {
    this.target = { x, y, scale: isOver ? OVER_TRICK_SCALE : DRAGGED_SCALE }
    this.frame ||= requestAnimationFrame(this.step)
  }

  /**
   * Ends the drag. A card that was not played moves back to the fan. A played card stays where it was dropped until the
   * game server has confirmed the move.
   */
  release(wasPlayed: boolean): void {
    const { style } = this.element
    cancelAnimationFrame(this.frame)
    style.transition = wasPlayed ? `transform 0.3s ease-out ${CONFIRMATION_WAIT_MS}ms` : ''
    style.transform = ''
    if (wasPlayed) setTimeout(() => style.removeProperty('transition'), CONFIRMATION_WAIT_MS + 300)
  }

  private readonly step = (now: number): void => {
    const elapsedMs = Math.min(50, this.lastMs === null ? 16 : Math.max(1, now - this.lastMs))
    const { target } = this
    const movementShare = this.isMotionReduced ? 1 : 1 - Math.exp(-elapsedMs / MOVEMENT_INERTIA_MS)
    const rotationShare = this.isMotionReduced ? 1 : 1 - Math.exp(-elapsedMs / ROTATION_INERTIA_MS)
    const stepX = (target.x - this.x) * movementShare
    const tilt = this.isMotionReduced ? 0 : clamp((stepX / elapsedMs) * TILT_PER_SPEED, MAX_TILT)
    this.x += stepX
    this.y += (target.y - this.y) * movementShare
    this.scale += (target.scale - this.scale) * rotationShare
    this.rotationDeg += (tilt - this.angle - this.rotationDeg) * rotationShare
    this.draw()
    const isAtRest =
      Math.abs(target.x - this.x) + Math.abs(target.y - this.y) < 0.2 &&
      Math.abs(target.scale - this.scale) < 0.004 &&
      Math.abs(this.rotationDeg + this.angle) < 0.1
    this.lastMs = isAtRest ? null : now
    this.frame = isAtRest ? 0 : requestAnimationFrame(this.step)
  }

  private draw(): void {
    // The card's parent is rotated by the card's angle in the fan, so the drag distance is rotated back by this angle.
    const angle = (-this.angle * Math.PI) / 180
    const x = this.x * Math.cos(angle) - this.y * Math.sin(angle)
    const y = this.x * Math.sin(angle) + this.y * Math.cos(angle)
    const translation = `translate(${x.toFixed(2)}px, ${y.toFixed(2)}px)`
    this.element.style.transform = `${translation} rotate(${this.rotationDeg.toFixed(2)}deg) scale(${this.scale.toFixed(3)})`
  }
}
