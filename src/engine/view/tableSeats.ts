import { SEATS, type SeatId } from '../rules/seats'
import type { TablePosition } from './tableView'

/** The positions on the screen in turn order, starting with the local player. The turn moves anti-clockwise. */
const POSITIONS: readonly TablePosition[] = ['bottom', 'right', 'top', 'left']

export function relativePosition(seat: SeatId, ownSeat: SeatId): TablePosition {
  return POSITIONS[(SEATS.indexOf(seat) - SEATS.indexOf(ownSeat) + 4) % 4]
}

/** Screen positions in a match on the device, where the human player is always P1. */
export const SEAT_POSITION: Readonly<Record<SeatId, TablePosition>> = {
  P1: 'bottom',
  P2: 'right',
  P3: 'top',
  P4: 'left',
}

export function seatInitial(name: string | null | undefined): string {
  const [first] = name?.trim() ?? ''
  return first?.toUpperCase() ?? '?'
}
