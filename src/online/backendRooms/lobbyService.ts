import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { CertifiedRuleSet } from '../../engine/rules/certifiedRuleSet'
import { TEAM_OF_SEAT } from '../../engine/rules/seats'
import { confirmedUser } from '../../shell/backend/confirmedUser'
import {
  firstFreeSeat,
  generateRoomCode,
  type RoomPlayerRow,
  type RoomRow,
  roomPlayerRowSchema,
  roomRowSchema,
} from './roomRows'

export type LobbyErrorCode =
  | 'NOT_SIGNED_IN'
  | 'STORE_ERROR'
  | 'PROFILE_MISSING'
  | 'INVALID_INPUT'
  | 'ROOM_NOT_FOUND'
  | 'ROOM_CLOSED'
  | 'ROOM_FULL'
  | 'DUPLICATE_SEAT'
export type LobbyFailure = { ok: false; code: LobbyErrorCode; message: string }
export type LobbyResult<Value> = { ok: true; value: Value } | LobbyFailure
export type RoomAndSeat = { room: RoomRow; seat: RoomPlayerRow }

const roomOk = <Value>(value: Value) => ({ ok: true, value }) as const
const roomError = (code: LobbyErrorCode, message: string): LobbyFailure => ({ ok: false, code, message })

type Answer = { data: unknown; error: { code?: string; message: string } | null }
type LobbyServiceOptions = {
  client: Pick<SupabaseClient, 'auth' | 'from'>
  rng?: () => number
  maxCodeAttempts?: number
}
export type CreateRoomOptions = { visibility?: string; maxPlayers?: number; rulesetVersion?: string }

const UNIQUE_VIOLATION = '23505'
const isOver = ({ status }: RoomRow) => status === 'closed' || status === 'abandoned'
const now = () => new Date().toISOString()

const profileId = v.object({ id: v.string() })
const profileLook = v.object({
  display_name: v.fallback(v.nullable(v.string()), null),
  avatar_url: v.fallback(v.nullable(v.string()), null),
})

/** The backend's answer, read; an answer without a row is null. */
function read<Row>({ data, error }: Answer, schema: v.GenericSchema<unknown, Row>): LobbyResult<Row | null> {
  if (error) return roomError('STORE_ERROR', error.message)
  if (data === null) return roomOk(null)
  const row = v.safeParse(schema, data)
  return row.success ? roomOk(row.output) : roomError('STORE_ERROR', 'Unexpected answer')
}

/** Rooms and their seats as the backend keeps them for signed-in players, apart from the tables of the game server. */
export function createLobbyService({ client, rng = Math.random, maxCodeAttempts = 5 }: LobbyServiceOptions) {
  const rooms = () => client.from('rooms')
  const seats = () => client.from('room_players')

  async function myProfile(): Promise<LobbyResult<string>> {
    const { user, error } = await confirmedUser(client)
    if (error || !user) return roomError('NOT_SIGNED_IN', 'Sign in required')
    const answer = await client.from('profiles').select('id').eq('auth_user_id', user.id).maybeSingle()
    const profile = read(answer, profileId)
    if (!profile.ok) return profile
    return profile.value ? roomOk(profile.value.id) : roomError('PROFILE_MISSING', 'Profile row not found')
  }

  /** Changes the player's own seat in a room, if there is one. */
  const changeSeat = (roomId: string, profile: string, change: Partial<RoomPlayerRow>) =>
    seats().update(change).eq('room_id', roomId).eq('profile_id', profile).is('left_at', null)

  async function changeMySeat(roomId: string, change: Partial<RoomPlayerRow>): Promise<LobbyResult<undefined>> {
    if (!roomId) return roomError('INVALID_INPUT', 'Room id required')
    const profile = await myProfile()
    if (!profile.ok) return profile
    const { error } = await changeSeat(roomId, profile.value, change)
    return error ? roomError('STORE_ERROR', error.message) : roomOk(undefined)
  }

  async function takeSeat(room: RoomRow, profile: string): Promise<LobbyResult<RoomPlayerRow>> {
    const answer = await seats().select('*').eq('room_id', room.id).is('left_at', null)
    const taken = read(answer, v.array(roomPlayerRowSchema))
    if (!taken.ok) return taken
    const active = taken.value ?? []
    const mine = active.find((seat) => seat.profile_id === profile)
    if (mine) return roomOk(mine)
    const seatId = firstFreeSeat(active.map((seat) => seat.seat_id))
    if (!seatId || active.length >= room.max_players) return roomError('ROOM_FULL', 'All seats taken')

    const found = await client.from('profiles').select('display_name, avatar_url').eq('id', profile).maybeSingle()
    const look = read(found, profileLook)
    const { display_name, avatar_url } = (look.ok && look.value) || { display_name: null, avatar_url: null }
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
    if (inserted.error?.code === UNIQUE_VIOLATION) return roomError('DUPLICATE_SEAT', 'Seat just taken — try again')
    const row = read(inserted, roomPlayerRowSchema)
    return row.ok ? roomOk(row.value ?? seat) : row
  }

  return {
    /** A room with a code that nobody has had. Its host takes no seat by this. */
    async createRoom(options: CreateRoomOptions = {}): Promise<LobbyResult<RoomRow>> {
      const profile = await myProfile()
      if (!profile.ok) return profile
      for (let attempt = 0; attempt < maxCodeAttempts; attempt++) {
        const code = generateRoomCode(rng)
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
        if (inserted.error?.code === UNIQUE_VIOLATION) continue
        const row = read(inserted, roomRowSchema)
        return row.ok ? roomOk(row.value ?? room) : row
      }
      return roomError('STORE_ERROR', 'Could not generate a unique room code')
    },

    async joinRoomByCode(code: string): Promise<LobbyResult<RoomAndSeat>> {
      const wanted = typeof code === 'string' ? code.trim().toUpperCase() : ''
      if (!wanted) return roomError('INVALID_INPUT', 'Room code is required')
      const profile = await myProfile()
      if (!profile.ok) return profile
      const room = read(await rooms().select('*').eq('room_code', wanted).maybeSingle(), roomRowSchema)
      if (!room.ok) return room
      if (!room.value) return roomError('ROOM_NOT_FOUND', 'No room with that code')
      if (isOver(room.value)) return roomError('ROOM_CLOSED', 'Room has closed')
      const seat = await takeSeat(room.value, profile.value)
      return seat.ok ? roomOk({ room: room.value, seat: seat.value }) : seat
    },

    leaveRoom: (roomId: string) => changeMySeat(roomId, { left_at: now(), connected: false }),

    markSeen: (roomId: string) => changeMySeat(roomId, { last_seen_at: now(), connected: true }),

    async setReady(roomId: string, ready: boolean): Promise<LobbyResult<RoomPlayerRow>> {
      if (!roomId) return roomError('INVALID_INPUT', 'Room id required')
      if (typeof ready !== 'boolean') return roomError('INVALID_INPUT', 'ready must be boolean')
      const profile = await myProfile()
      if (!profile.ok) return profile
      const changed = changeSeat(roomId, profile.value, { ready, last_seen_at: now() })
      const seat = read(await changed.select('*').maybeSingle(), roomPlayerRowSchema)
      if (!seat.ok) return seat
      return seat.value ? roomOk(seat.value) : roomError('ROOM_NOT_FOUND', 'Active seat not found')
    },

    /** Null for a player without a seat, and for a visitor. */
    async getCurrentRoom(): Promise<LobbyResult<RoomAndSeat | null>> {
      const profile = await myProfile()
      if (!profile.ok) return profile.code === 'NOT_SIGNED_IN' ? roomOk(null) : profile
      const found = await seats().select('*').eq('profile_id', profile.value).is('left_at', null).maybeSingle()
      const seat = read(found, roomPlayerRowSchema)
      if (!seat.ok || !seat.value) return seat.ok ? roomOk(null) : seat
      const room = read(await rooms().select('*').eq('id', seat.value.room_id).maybeSingle(), roomRowSchema)
      if (!room.ok) return room
      return roomOk(room.value && !isOver(room.value) ? { room: room.value, seat: seat.value } : null)
    },
  }
}
