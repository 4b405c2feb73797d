import { peopleOf, type Room, scaled } from '../room'
import type { Hall } from './hall'

/** How long a closed table is told from one that never was. */
const REMEMBERED_MS = 10 * 60 * 1000

export function forget(hall: Hall, room: Room): void {
  const { house, rooms, closedAt } = hall
  clearTimeout(room.timer ?? undefined)
  for (const { link } of peopleOf(room)) if (link) link.held = null
  rooms.delete(room.code)
  if (!room.match) room.record.roomClosed()
  house.keep(room)
  const now = house.now()
  for (const [code, atMs] of closedAt) {
    if (now - atMs < scaled(house, REMEMBERED_MS)) break
    closedAt.delete(code)
  }
  closedAt.set(room.code, now)
}

export function isClosed({ house, closedAt }: Hall, code: string): boolean {
  const atMs = closedAt.get(code)
  return atMs !== undefined && house.now() - atMs < scaled(house, REMEMBERED_MS)
}
