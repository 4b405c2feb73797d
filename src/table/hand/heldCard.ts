/**
 * The time in ms in which a dragged card covers two thirds of the distance to the pointer, and of its rotation and
 * scaling.
 */
const FOLLOW_MS = 28
const TURN_MS = 70
/** The tilt in degrees per artboard pixel and millisecond of sideways movement. */
const TILT = 9
const MAX_TILT = 13
const HELD_SCALE = 1.08
/** Over the trick area a card is scaled to its size in the trick. */
export const OVER_SCALE = 0.72

const PLAYED_WAIT_MS = 700

const clamp = (value: number, limit: number) => Math.max(-limit, Math.min(limit, value))

/**
 * The animation of a dragged card, which follows the pointer with some inertia and tilts as it moves. Each frame
 * changes only the card's transform, and no frames are requested while the card is at rest.
 */
export class HeldCard {
  private readonly element: HTMLElement
  private readonly angle: number
  private readonly still: boolean
  private target = { x: 0, y: 0, scale: HELD_SCALE }
  private x = 0
  private y = 0
  private scale = 1
  private turn = 0
  private frame = 0
  private lastMs: number | null = null

  /** `angle` is the card's angle in the fan, in degrees. `still` disables the inertia and the tilt. */
  constructor(element: HTMLElement, angle: number, still: boolean) {
    this.element = element
    this.angle = angle
    this.still = still
    element.style.transition = 'none'
  }

  /** `x` and `y` are the distance from the start of the drag, in artboard pixels. */
  moveTo(x: number, y: number, isOver: boolean): void {
    this.target = { x, y, scale: isOver ? OVER_SCALE : HELD_SCALE }
    this.frame ||= requestAnimationFrame(this.step)
  }

  /**
   * Ends the drag, after which the fan's styles move the card back. A played card stays where it was dropped until the
   * game server has confirmed it.
   */
  release(wasPlayed: boolean): void {
    const { style } = this.element
    cancelAnimationFrame(this.frame)
    style.transition = wasPlayed ? `transform 0.3s ease-out ${PLAYED_WAIT_MS}ms` : ''
    style.transform = ''
    if (wasPlayed) setTimeout(() => style.removeProperty('transition'), PLAYED_WAIT_MS + 300)
  }

  private readonly step = (now: number): void => {
    const passed = Math.min(50, this.lastMs === null ? 16 : Math.max(1, now - this.lastMs))
    const { target } = this
    const follow = this.still ? 1 : 1 - Math.exp(-passed / FOLLOW_MS)
    const settle = this.still ? 1 : 1 - Math.exp(-passed / TURN_MS)
    const stepX = (target.x - this.x) * follow
    const lean = this.still ? 0 : clamp((stepX / passed) * TILT, MAX_TILT)
    this.x += stepX
    this.y += (target.y - this.y) * follow
    this.scale += (target.scale - this.scale) * settle
    this.turn += (lean - this.angle - this.turn) * settle
    this.draw()
    const isAtRest =
      Math.abs(target.x - this.x) + Math.abs(target.y - this.y) < 0.2 &&
      Math.abs(target.scale - this.scale) < 0.004 &&
      Math.abs(this.turn + this.angle) < 0.1
    this.lastMs = isAtRest ? null : now
    this.frame = isAtRest ? 0 : requestAnimationFrame(this.step)
  }

  private draw(): void {
    // The card's element is rotated within the fan, so the movement has to be rotated back.
    const angle = (-this.angle * Math.PI) / 180
    const x = this.x * Math.cos(angle) - this.y * Math.sin(angle)
    const y = this.x * Math.sin(angle) + this.y * Math.cos(angle)
    const place = `translate(${x.toFixed(2)}px, ${y.toFixed(2)}px)`
    this.element.style.transform = `${place} rotate(${this.turn.toFixed(2)}deg) scale(${this.scale.toFixed(3)})`
  }
}
