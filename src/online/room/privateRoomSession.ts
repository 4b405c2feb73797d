import * as v from 'valibot'
import { SEATS } from '../../engine/rules/seats'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { TABLE_SEAT_KEY } from '../../shell/storage/storageNamespaces'

const text = v.string()
const nonEmptyText = v.pipe(text, v.minLength(1))

const sessionSchema = v.looseObject({
  roomId: nonEmptyText,
  playerId: v.picklist(SEATS),
  /** Proves to the server that a new connection belongs to this seat. */
  reconnectToken: nonEmptyText,
  reconnectTokenExpiresAt: v.fallback(v.optional(text), undefined),
  /** True if this device created the table. */
  isHost: v.boolean(),
  displayName: text,
  /** The player's usual name when the seat was stored. If it changes, the new name replaces `displayName`. */
  ownName: v.fallback(v.optional(text), undefined),
  /** The room code as the player created or typed it. */
  tableCode: text,
  storedAt: text,
})

/** The seat that this device has at a private table. Every page sends it to the game server over its own connection. */
export type PrivateRoomSession = Pick<v.InferOutput<typeof sessionSchema>, keyof typeof sessionSchema.entries>
/** The seat without the time at which it was stored. */
export type StoredSeat = Omit<PrivateRoomSession, 'storedAt'>

const storedSession = createLocalRecord<PrivateRoomSession | null>({
  key: TABLE_SEAT_KEY,
  schema: sessionSchema,
  initial: () => null,
})

export function isStoredPrivateRoomSession(value: unknown): value is PrivateRoomSession {
  return v.is(sessionSchema, value)
}

/** Replaces the stored seat. Returns false if the device's storage cannot be written. */
export function saveLastPrivateRoom(session: StoredSeat): boolean {
  return storedSession.write({ ...session, storedAt: new Date().toISOString() })
}

/** Returns null if no seat is stored, if it belongs to another room, or if its token has expired. */
export function readLastPrivateRoom(roomId?: string): PrivateRoomSession | null {
  const session = storedSession.read()
  if (!session || (roomId && session.roomId !== roomId)) return null
  const expiresAtMs = Date.parse(session.reconnectTokenExpiresAt ?? '')
  return expiresAtMs <= Date.now() ? null : session
}

/** Returns the stored seat and renders again when any page of this device changes it. */
export function useLastPrivateRoom(): PrivateRoomSession | null {
  useLocalRecord(storedSession)
  return readLastPrivateRoom()
}

export function clearLastPrivateRoom(): void {
  storedSession.clear()
}
