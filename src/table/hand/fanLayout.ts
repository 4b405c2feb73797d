import { FAN_RADIUS } from '../stage/tableGeometry'

const MAX_SPREAD = 36
const ANGLE_STEP = 4.2
/**
 * The angle between two cards, in degrees, while the player selects the trump card. The fan is then wider than usual.
 */
const SELECTION_ANGLE_STEP = 8.4

/** The maximum distance in px by which cards are moved apart to fill the width of the fan. */
const MAX_CARD_GAP = 24
const SELECTION_CARD_GAP = 7
const FAN_WIDTH = 255

/**
 * Returns the distance by which cards are moved apart (`cardGap`), and the width of a card that its neighbour does not
 * cover (`visibleWidth`).
 */
export function fanSpacing(
  angles: readonly number[],
  pickingTrump: boolean,
): { cardGap: number; visibleWidth: number } {
  const [first = 0, second = first] = angles
  const step = Math.round(Math.sin(((second - first) * Math.PI) / 180) * FAN_RADIUS)
  const cardGap = pickingTrump
    ? SELECTION_CARD_GAP
    : Math.min(MAX_CARD_GAP, FAN_WIDTH / Math.max(1, angles.length - 1) - step)
  return { cardGap, visibleWidth: step + cardGap }
}

/** Returns the angles of the cards, from left to right. */
export function fanAngles(count: number, pickingTrump: boolean): number[] {
  const spread = Math.min(MAX_SPREAD, (pickingTrump ? SELECTION_ANGLE_STEP : ANGLE_STEP) * (count - 1))
  return Array.from({ length: count }, (_, i) => (count === 1 ? 0 : (i / (count - 1) - 0.5) * spread))
}
