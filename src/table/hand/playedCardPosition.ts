import { artboardScaleAt, findArtboard } from './findArtboard'

/**
 * The position of a card when the player released it: its centre and width on the artboard, and its angle in degrees.
 */
export interface ReleasePosition {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly angle: number
}

/**
 * How long a released card's position is kept. On an online table the card appears in the trick only after the server's
 * response.
 */
const POSITION_LIFETIME_MS = 4000

let lastRelease: (ReleasePosition & { readonly cardId: string; readonly atMs: number }) | null = null

/** Stores the position of a card that is being played, so that its animation to the trick starts there. */
export function saveReleasePosition(cardId: string, element: Element, width: number, angle: number): void {
  const board = findArtboard(element)?.getBoundingClientRect()
  const box = element.getBoundingClientRect()
  if (!board || box.width === 0) return
  const scale = artboardScaleAt(element)
  lastRelease = {
    cardId,
    x: (box.left + box.width / 2 - board.left) / scale,
    y: (box.top + box.height / 2 - board.top) / scale,
    width,
    angle,
    atMs: Date.now(),
  }
}

/**
 * Returns the stored position of a played card. The id of a face-down card is unknown, so the last released card is
 * assumed.
 */
export function releasePositionOf(cardId: string, isClosed: boolean): ReleasePosition | null {
  if (!lastRelease || Date.now() - lastRelease.atMs >= POSITION_LIFETIME_MS) return null
  return isClosed || lastRelease.cardId === cardId ? lastRelease : null
}
