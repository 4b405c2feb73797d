import { FAN_RADIUS } from '../stage/tableGeometry'

const MAX_SPREAD = 36
const STEP = 4.2
/** A trump is picked among cards that lie further apart. */
const PICKING_STEP = 8.4

/** So many px the cards stand further apart than their angles alone set them, the more the fewer they are. */
const MAX_AIR = 24
const PICKING_AIR = 7
const ROOM = 255

/** How far each card of a fan is moved from its neighbour on the arc, and how much of it that one leaves to be touched. */
export function fanSpacing(angles: readonly number[], pickingTrump: boolean): { air: number; visible: number } {
  const [first = 0, second = first] = angles
  const step = Math.round(Math.sin(((second - first) * Math.PI) / 180) * FAN_RADIUS)
  const air = pickingTrump ? PICKING_AIR : Math.min(MAX_AIR, ROOM / Math.max(1, angles.length - 1) - step)
  return { air, visible: step + air }
}

/** The angle of each card of a fan, from left to right. */
export function fanAngles(count: number, pickingTrump: boolean): number[] {
  const spread = Math.min(MAX_SPREAD, (pickingTrump ? PICKING_STEP : STEP) * (count - 1))
  return Array.from({ length: count }, (_, i) => (count === 1 ? 0 : (i / (count - 1) - 0.5) * spread))
}
