import * as v from 'valibot'
import { SEATS } from '../../engine/rules/seats'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'

const text = v.string()
const filled = v.pipe(text, v.minLength(1))

const sessionSchema = v.looseObject({
  roomId: filled,
  playerId: v.picklist(SEATS),
  /** Binds the seat on another connection. */
  reconnectToken: filled,
  reconnectTokenExpiresAt: v.fallback(v.optional(text), undefined),
  /** This device created the table. */
  isHost: v.boolean(),
  displayName: text,
  /** The player's name everywhere else at that time: a newer one takes the place of `displayName`. */
  ownName: v.fallback(v.optional(text), undefined),
  /** The code as the player created or typed it. */
  tableCode: text,
  storedAt: text,
})

/** The seat that this device holds at a private table. Each page has its own connection and binds it anew. */
export type PrivateRoomSession = Pick<v.InferOutput<typeof sessionSchema>, keyof typeof sessionSchema.entries>
/** The seat as pages hand it over; the record adds when it was stored. */
export type HeldSeat = Omit<PrivateRoomSession, 'storedAt'>

const lastRoom = createLocalRecord<PrivateRoomSession | null>({
  key: 'velmora304:lastPrivateRoom',
  schema: sessionSchema,
  initial: () => null,
})

export function isStoredPrivateRoomSession(value: unknown): value is PrivateRoomSession {
  return v.is(sessionSchema, value)
}

/** Takes the place of the last room; false when the device doesn't store it. */
export function saveLastPrivateRoom(session: HeldSeat): boolean {
  return lastRoom.write({ ...session, storedAt: new Date().toISOString() })
}

/** Null without a seat, for another room, or when the server no longer takes the token. */
export function readLastPrivateRoom(roomId?: string): PrivateRoomSession | null {
  const session = lastRoom.read()
  if (!session || (roomId && session.roomId !== roomId)) return null
  const expiresAtMs = Date.parse(session.reconnectTokenExpiresAt ?? '')
  return expiresAtMs <= Date.now() ? null : session
}

/** The same on the screen: it follows what any page of this device stores. */
export function useLastPrivateRoom(): PrivateRoomSession | null {
  useLocalRecord(lastRoom)
  return readLastPrivateRoom()
}

export function clearLastPrivateRoom(): void {
  lastRoom.clear()
}
