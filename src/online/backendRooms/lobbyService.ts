/*
 * Creates rooms, seats players in them and keeps their seats up to date through database queries.
 * The methods look up the caller's profile id first, because rooms and seats refer to that id and
 * not to the auth user. Expected failures come back as a `LobbyResult` with a code, so callers
 * check `ok` before they use `value`. A player who creates a room must then join it, and the later
 * seat changes affect only a row whose `left_at` is null.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { CertifiedRuleSet } from '../../engine/rules/certifiedRuleSet'
import { generateRoomCode } from '../../engine/wire/roomCode'
import { fetchConfirmedUser } from '../../shell/backend/fetchConfirmedUser'
import { isUniqueViolation, type LobbyResult, parseRows, roomError, roomOk } from './backendResults'
import { type RoomPlayerRow, type RoomRow, roomPlayerRowSchema, roomRowSchema } from './roomRows'
import { changeSeat, takeSeat } from './roomSeats'

export type RoomAndSeat = { room: RoomRow; seat: RoomPlayerRow }

type LobbyServiceOptions = {
  client: Pick<SupabaseClient, 'auth' | 'from'>
  rng?: () => number
  maxCodeAttempts?: number
}
export type CreateRoomOptions = { visibility?: string; maxPlayers?: number; rulesetVersion?: string }

/**
 * The row of an ended room can still exist, so joining and `getCurrentRoom` both check this.
 */
const isOver = ({ status }: RoomRow) => status === 'closed' || status === 'abandoned'
const timestamp = () => new Date().toISOString()

const profileId = v.object({ id: v.string() })

/** Rooms and seats in the backend's database, for signed-in players. Matches themselves run on the game server. */
export function createLobbyService({ client, rng = Math.random, maxCodeAttempts = 5 }: LobbyServiceOptions) {
  const rooms = () => client.from('rooms')
  const seats = () => client.from('room_players')

  // Goes from the signed-in user to the matching row in `profiles`. `maybeSingle` gives null
  // rather than an error when no row matches, which keeps `PROFILE_MISSING` apart from
  // `STORE_ERROR`.
  async function myProfile(): Promise<LobbyResult<string>> {
    const { user, error } = await fetchConfirmedUser(client)
    if (error || !user) return roomError('NOT_SIGNED_IN', 'Sign in required')
    const result = await client.from('profiles').select('id').eq('auth_user_id', user.id).maybeSingle()
    const profile = parseRows(result, profileId)
    if (!profile.ok) return profile
    return profile.value ? roomOk(profile.value.id) : roomError('PROFILE_MISSING', 'Profile row not found')
  }

  // Asks for no rows back, so it also succeeds if the player has no active seat in the room.
  // `setReady` reads the row instead, because it has to report that case.
  async function changeMySeat(roomId: string, change: Partial<RoomPlayerRow>): Promise<LobbyResult<undefined>> {
    if (!roomId) return roomError('INVALID_INPUT', 'Room id required')
    const profile = await myProfile()
    if (!profile.ok) return profile
    const { error } = await changeSeat(client, roomId, profile.value, change)
    return error ? roomError('STORE_ERROR', error.message) : roomOk(undefined)
  }

  return {
    /** Creates a room with an unused code. The host still has to take a seat with `joinRoomByCode`. */
    async createRoom(options: CreateRoomOptions = {}): Promise<LobbyResult<RoomRow>> {
      const profile = await myProfile()
      if (!profile.ok) return profile
      for (let attempt = 0; attempt < maxCodeAttempts; attempt++) {
        const code = generateRoomCode(rng)
        // The code serves as both id and room code. `max_players` is kept between 1 and 4: 9
        // becomes 4, 0 becomes 1, and a missing value becomes 4.
        const room: RoomRow = {
          id: code,
          room_code: code,
          status: 'lobby',
          host_profile_id: profile.value,
          visibility: options.visibility ?? 'private',
          max_players: Math.min(4, Math.max(1, options.maxPlayers ?? 4)),
          ruleset_version: options.rulesetVersion ?? CertifiedRuleSet.version,
        }
        const inserted = await rooms().insert(room).select('*').single()
        // Only a code that is already taken leads to another attempt. Other errors go on to
        // `parseRows` and end the loop.
        if (isUniqueViolation(inserted)) continue
        const row = parseRows(inserted, roomRowSchema)
        // If the reply holds no row, the caller gets the room as it was sent.
        return row.ok ? roomOk(row.value ?? room) : row
      }
      return roomError('STORE_ERROR', 'Could not generate a unique room code')
    },

    async joinRoomByCode(code: string): Promise<LobbyResult<RoomAndSeat>> {
      // Codes are compared in upper case without outer spaces, so ` aaaaaa ` finds `AAAAAA`. A
      // value that is not a string counts as blank.
      const requestedCode = typeof code === 'string' ? code.trim().toUpperCase() : ''
      if (!requestedCode) return roomError('INVALID_INPUT', 'Room code is required')
      const profile = await myProfile()
      if (!profile.ok) return profile
      const room = parseRows(await rooms().select('*').eq('room_code', requestedCode).maybeSingle(), roomRowSchema)
      if (!room.ok) return room
      if (!room.value) return roomError('ROOM_NOT_FOUND', 'No room with that code')
      if (isOver(room.value)) return roomError('ROOM_CLOSED', 'Room has closed')
      const seat = await takeSeat(client, room.value, profile.value)
      return seat.ok ? roomOk({ room: room.value, seat: seat.value }) : seat
    },

    // The row stays in the table. Setting `left_at` is what frees the seat, because the seat
    // queries look for null there.
    leaveRoom: (roomId: string) => changeMySeat(roomId, { left_at: timestamp(), connected: false }),

    markSeen: (roomId: string) => changeMySeat(roomId, { last_seen_at: timestamp(), connected: true }),

    async setReady(roomId: string, ready: boolean): Promise<LobbyResult<RoomPlayerRow>> {
      if (!roomId) return roomError('INVALID_INPUT', 'Room id required')
      if (typeof ready !== 'boolean') return roomError('INVALID_INPUT', 'ready must be boolean')
      const profile = await myProfile()
      if (!profile.ok) return profile
      // This only builds the query. It is sent when it is awaited below, after `select` has been
      // added so that the changed row comes back.
      const updateQuery = changeSeat(client, roomId, profile.value, { ready, last_seen_at: timestamp() })
      const seat = parseRows(await updateQuery.select('*').maybeSingle(), roomPlayerRowSchema)
      if (!seat.ok) return seat
      return seat.value ? roomOk(seat.value) : roomError('ROOM_NOT_FOUND', 'Active seat not found')
    },

    /** Returns null if the player has no seat or is signed out. */
    async getCurrentRoom(): Promise<LobbyResult<RoomAndSeat | null>> {
      const profile = await myProfile()
      if (!profile.ok) return profile.code === 'NOT_SIGNED_IN' ? roomOk(null) : profile
      // Relies on a player having at most one active seat in all rooms. With two matching rows,
      // `maybeSingle` gives an error and the result is `STORE_ERROR`.
      const seatResult = await seats().select('*').eq('profile_id', profile.value).is('left_at', null).maybeSingle()
      const seat = parseRows(seatResult, roomPlayerRowSchema)
      if (!seat.ok || !seat.value) return seat.ok ? roomOk(null) : seat
      const room = parseRows(await rooms().select('*').eq('id', seat.value.room_id).maybeSingle(), roomRowSchema)
      if (!room.ok) return room
      // A player can still have an active seat in a room that has ended. That counts as having no
      // room.
      return roomOk(room.value && !isOver(room.value) ? { room: room.value, seat: seat.value } : null)
    },
  }
}
