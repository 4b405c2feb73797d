const MAX_SPREAD = 36
const STEP = 4.2
/** A trump is picked among cards that lie further apart. */
const PICKING_STEP = 8.4

/** The angle of each card of a fan, from left to right. */
export function fanAngles(count: number, pickingTrump: boolean): number[] {
  const spread = Math.min(MAX_SPREAD, (pickingTrump ? PICKING_STEP : STEP) * (count - 1))
  return Array.from({ length: count }, (_, i) => (count === 1 ? 0 : (i / (count - 1) - 0.5) * spread))
}
