/*
 * Describes the room and seat rows of the backend. The schemas check the rows at run time, and the
 * row types are derived from them, so a changed column needs changing in one place only.
 */
import * as v from 'valibot'
import { SEATS, type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'

const text = v.string()

export const roomRowSchema = v.object({
  id: text,
  room_code: text,
  /** Rooms with the status `closed` or `abandoned` have ended. */
  status: text,
  host_profile_id: v.nullable(text),
  visibility: text,
  max_players: v.number(),
  ruleset_version: text,
})
export type RoomRow = v.InferOutput<typeof roomRowSchema>

export const roomPlayerRowSchema = v.object({
  room_id: text,
  seat_id: v.picklist(SEATS),
  profile_id: text,
  display_name: text,
  team_id: v.picklist(['A', 'B']),
  role: v.picklist(['host', 'player']),
  ready: v.boolean(),
  connected: v.boolean(),
  avatar_url: v.nullish(text),
  /** Null while the player sits in the room. */
  left_at: v.nullish(text),
  last_seen_at: v.nullish(text),
})
export type RoomPlayerRow = v.InferOutput<typeof roomPlayerRowSchema>

export const ROOM_SEATS = SEATS.map((seatId) => ({ seatId, team: TEAM_OF_SEAT[seatId] }))

/**
 * Follows the order of `SEATS`: if the first and third seats are taken, it returns the second.
 * Null means that no seat is free.
 */
export function firstFreeSeat(takenSeats: readonly SeatId[]): SeatId | null {
  return SEATS.find((seat) => !takenSeats.includes(seat)) ?? null
}
