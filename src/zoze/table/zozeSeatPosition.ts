import type { ZozeSeat } from '../rules/zozeSeats'

export type ZozePosition = 'bottom' | 'left' | 'top' | 'right'

const TURN_ORDER: readonly ZozeSeat[] = ['S1', 'S4', 'S3', 'S2']
const POSITIONS: readonly ZozePosition[] = ['bottom', 'left', 'top', 'right']

/** Returns the position of a seat on the screen, as seen from the viewer's seat. The turn order is clockwise. */
export const zozeSeatPosition = (seat: ZozeSeat, viewer: ZozeSeat): ZozePosition =>
  POSITIONS[(TURN_ORDER.indexOf(seat) - TURN_ORDER.indexOf(viewer) + 4) % 4]
