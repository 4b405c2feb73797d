/*
 * Finds, takes and changes seats in the `room_players` table. Taking a seat reads the active
 * seats, chooses one, copies the name and photo from the profile and inserts the row. The database
 * has the last word on whether the seat was still free.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { TEAM_OF_SEAT } from '../../engine/rules/seats'
import { isUniqueViolation, type LobbyResult, parseRows, roomError, roomOk } from './backendResults'
import { firstFreeSeat, type RoomPlayerRow, type RoomRow, roomPlayerRowSchema } from './roomRows'

type Database = Pick<SupabaseClient, 'from'>

/**
 * A value of the wrong type becomes null here, so a bad name or photo does not stop the player
 * from sitting down.
 */
const profileRow = v.object({
  display_name: v.fallback(v.nullable(v.string()), null),
  avatar_url: v.fallback(v.nullable(v.string()), null),
})

/** Updates the player's own seat in a room, if there is one. */
export const changeSeat = (client: Database, roomId: string, profile: string, change: Partial<RoomPlayerRow>) =>
  client.from('room_players').update(change).eq('room_id', roomId).eq('profile_id', profile).is('left_at', null)

/** Returns the seat that the player already has in the room, or takes the first free one. */
export async function takeSeat(client: Database, room: RoomRow, profile: string): Promise<LobbyResult<RoomPlayerRow>> {
  const seats = () => client.from('room_players')
  const result = await seats().select('*').eq('room_id', room.id).is('left_at', null)
  const takenSeats = parseRows(result, v.array(roomPlayerRowSchema))
  if (!takenSeats.ok) return takenSeats
  const occupiedSeats = takenSeats.value ?? []
  const ownSeat = occupiedSeats.find((seat) => seat.profile_id === profile)
  // Comes before the check for a full room, so that a seated player can join again when no seat is
  // left.
  if (ownSeat) return roomOk(ownSeat)
  const seatId = firstFreeSeat(occupiedSeats.map((seat) => seat.seat_id))
  // A room can be full while seats are free: with `max_players` 2, two seated players are the
  // limit.
  if (!seatId || occupiedSeats.length >= room.max_players) return roomError('ROOM_FULL', 'All seats taken')

  const profileReply = await client.from('profiles').select('display_name, avatar_url').eq('id', profile).maybeSingle()
  const profileResult = parseRows(profileReply, profileRow)
  // A profile that is missing or cannot be read is no reason to fail. The seat then gets the
  // substitute name below and no photo.
  const { display_name, avatar_url } = (profileResult.ok && profileResult.value) || {
    display_name: null,
    avatar_url: null,
  }
  const seat: RoomPlayerRow = {
    room_id: room.id,
    seat_id: seatId,
    profile_id: profile,
    display_name: display_name || `Player_${profile.slice(0, 6)}`,
    team_id: TEAM_OF_SEAT[seatId],
    role: room.host_profile_id === profile ? 'host' : 'player',
    ready: false,
    connected: true,
    avatar_url,
  }
  const inserted = await seats().insert(seat).select('*').single()
  // Another player may have taken the seat after the list was read. Calling `takeSeat` again reads
  // the new list and picks the next free seat.
  if (isUniqueViolation(inserted)) return roomError('DUPLICATE_SEAT', 'Seat just taken — try again')
  const row = parseRows(inserted, roomPlayerRowSchema)
  return row.ok ? roomOk(row.value ?? seat) : row
}
