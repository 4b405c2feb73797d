import type { RefusalReason } from '../../../src/engine/wire/refusals'
import { TABLE_CLOSED } from '../../../src/engine/wire/serverFrames'
import { refusalFrame } from '../refusal'
import { peopleOf, ROOM_LIFE_MS, type Room, scaled } from '../room'
import type { Hall } from './hall'

/** The reason why a room was closed. It is sent to its players, and later to everybody who requests the room. */
export type ClosingReason = Extract<RefusalReason, 'roomClosed' | 'roomIdle' | 'placeNeeded'>
export type Closing = { readonly atMs: number; readonly reason: ClosingReason }

/** For this time, requests for a closed room get the error "closed" instead of "not found". */
const REMEMBERED_MS = 10 * 60 * 1000

/**
 * Rooms that were closed because they were idle or because space was needed are remembered for longer. Players who
 * return hours later then still learn the reason.
 */
const rememberedMs = ({ reason }: Closing) => (reason === 'roomClosed' ? REMEMBERED_MS : ROOM_LIFE_MS)

export function forget(hall: Hall, room: Room, reason: ClosingReason): void {
  const { house, rooms, closings } = hall
  clearTimeout(room.timer ?? undefined)
  for (const { link } of peopleOf(room)) {
    if (!link) continue
    link.held = null
    link.send(refusalFrame(TABLE_CLOSED, reason))
  }
  rooms.delete(room.code)
  if (!room.match) room.record.roomClosed()
  house.keep(room)
  for (const code of closings.keys()) if (!closingOf(hall, code)) closings.delete(code)
  closings.set(room.code, { atMs: house.now(), reason })
}

export function closingOf({ house, closings }: Hall, code: string): ClosingReason | null {
  const closing = closings.get(code)
  return closing && house.now() - closing.atMs < scaled(house, rememberedMs(closing)) ? closing.reason : null
}
