/** How fast a held card catches up with the hand, and turns and shrinks: ms to cover two thirds of the way. */
const FOLLOW_MS = 28
const TURN_MS = 70
/** Degrees of tilt for each unit a millisecond that the card is moved sideways. */
const TILT = 9
const MAX_TILT = 13
const HELD_SCALE = 1.08
/** Over the trick a card takes the size it will lie there with. */
export const OVER_SCALE = 0.72

const PLAYED_WAIT_MS = 700

const clamp = (value: number, limit: number) => Math.max(-limit, Math.min(limit, value))

/**
 * A card between the player's fingers. It has some weight: it trails a little, leans into the movement and comes
 * upright. Only its transform is written, once a frame, and no frame is asked for while it rests.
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

  /** `angle` is the card's own in the fan, in degrees; `still` keeps it exactly under the finger. */
  constructor(element: HTMLElement, angle: number, still: boolean) {
    this.element = element
    this.angle = angle
    this.still = still
    element.style.transition = 'none'
  }

  /** `x` and `y` tell how far the finger has moved since the press, in artboard units. */
  moveTo(x: number, y: number, isOver: boolean): void {
    this.target = { x, y, scale: isOver ? OVER_SCALE : HELD_SCALE }
    this.frame ||= requestAnimationFrame(this.step)
  }

  /**
   * Hands the card back to the fan's own rules, which bring it home. A played card waits where it was dropped, for as
   * long as a game server may take to lay it on the table.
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
    // The card lies in its own turned place of the fan: the way across the table is turned back.
    const angle = (-this.angle * Math.PI) / 180
    const x = this.x * Math.cos(angle) - this.y * Math.sin(angle)
    const y = this.x * Math.sin(angle) + this.y * Math.cos(angle)
    const place = `translate(${x.toFixed(2)}px, ${y.toFixed(2)}px)`
    this.element.style.transform = `${place} rotate(${this.turn.toFixed(2)}deg) scale(${this.scale.toFixed(3)})`
  }
}
