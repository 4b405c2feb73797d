import { artboardOf, artboardScaleAt } from './artboardOf'

/** How a card left the player's hand: its middle on the artboard, its width there and its angle in degrees. */
export interface ThrownFrom {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly angle: number
}

/** A table on a server answers a throw a little later. */
const FORGET_AFTER_MS = 4000

let last: (ThrownFrom & { readonly cardId: string; readonly atMs: number }) | null = null

/** Notes where a card is as it is played, so that it flies on from there and not from somewhere else. */
export function noteThrow(cardId: string, card: Element, width: number, angle: number): void {
  const board = artboardOf(card)?.getBoundingClientRect()
  const box = card.getBoundingClientRect()
  if (!board || box.width === 0) return
  const scale = artboardScaleAt(card)
  last = {
    cardId,
    x: (box.left + box.width / 2 - board.left) / scale,
    y: (box.top + box.height / 2 - board.top) / scale,
    width,
    angle,
    atMs: Date.now(),
  }
}

/** Of a card that lies face down nobody may know which one it is, but it can only be the last. */
export function thrownFrom(cardId: string, isClosed: boolean): ThrownFrom | null {
  if (!last || Date.now() - last.atMs >= FORGET_AFTER_MS) return null
  return isClosed || last.cardId === cardId ? last : null
}
