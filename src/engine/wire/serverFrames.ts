import * as v from 'valibot'
import { SEATS } from '../rules/seats'
import { isRefusalReason, REFUSALS, type RefusalReason } from './refusals'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from './roomSnapshots'

/**
 * What the game server sends. A frame may be several things at once, such as an answer that carries both snapshots, so
 * each reader looks for its own part and answers null when that is missing or has a wrong type.
 */

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Snapshots are whole states from the one authority: the page takes them as they come. */
const publicSnapshot = v.custom<RoomPublicSnapshot>(isRecord)
const privateSnapshot = v.custom<RoomPrivateSnapshot>(isRecord)

const text = v.string()
const orNothing = <Value>(schema: v.GenericSchema<unknown, Value>) => v.fallback(v.optional(schema), undefined)

const Reply = v.object({
  type: v.picklist(['OK', 'ERROR']),
  requestId: v.pipe(text, v.minLength(1)),
  /** Why an `ERROR` refuses. An older server gives no reason, and this page may not know that of a newer one. */
  reason: orNothing(v.custom<RefusalReason>(isRefusalReason)),
  /** The same in the server's words. */
  error: orNothing(text),
  roomId: orNothing(text),
  playerId: orNothing(v.picklist(SEATS)),
  /** What the table calls the person on that seat. */
  displayName: orNothing(text),
  /** Binds the seat again on another connection. */
  reconnectToken: orNothing(text),
  reconnectTokenExpiresAt: orNothing(text),
  /** When an answer that names a time was sent, for devices whose clock is wrong. */
  serverTimeMs: orNothing(v.number()),
  publicSnapshot: orNothing(publicSnapshot),
  privateSnapshot: orNothing(privateSnapshot),
})
export type RoomReply = v.InferOutput<typeof Reply>
/** What a page knows of a refusal. */
export type ServerRefusal = Pick<RoomReply, 'reason' | 'error'>

/** The person sits on another page: `requestId` of the `ERROR` that a page then gets, and the reason why none returns. */
export const SEAT_ELSEWHERE = REFUSALS.seatElsewhere

/** `requestId` of the `ERROR` that tells the pages at a table that it closes, and why. */
export const TABLE_CLOSED = 'table-closed'

const Chat = v.object({
  chatId: v.number(),
  fromPlayerId: text,
  text,
  sentAt: text,
})
export type RoomChatMessage = v.InferOutput<typeof Chat>

const Reaction = v.object({
  reactionId: v.number(),
  fromPlayerId: text,
  glyph: text,
  sentAt: text,
})
export type RoomReaction = v.InferOutput<typeof Reaction>

const VoiceSignal = v.object({
  fromPlayerId: text,
  toPlayerId: text,
  voiceKind: v.picklist(['offer', 'answer', 'ice']),
  voicePayload: text,
  sentAt: text,
})
/** The page numbers the signals that it takes. */
export type RoomVoiceSignal = v.InferOutput<typeof VoiceSignal> & { seq: number }

const VoiceDisabled = v.object({ byPlayerId: text, sentAt: text })
export type RoomVoiceDisabled = v.InferOutput<typeof VoiceDisabled>

const IceServers = v.object({
  requestId: text,
  /** The list as a peer connection's configuration takes it. */
  iceServers: v.array(v.custom<RTCIceServer>(isRecord)),
  /** The list includes a relay. */
  turnEnabled: v.fallback(v.boolean(), false),
})
export type IceServersReply = Omit<v.InferOutput<typeof IceServers>, 'requestId'>

export type ServerFrame =
  | RoomReply
  | { type: 'PONG'; requestId: string }
  | { type: 'ROOM_STATE'; publicSnapshot: RoomPublicSnapshot }
  | { type: 'PLAYER_PRIVATE_STATE'; privateSnapshot: RoomPrivateSnapshot }
  | ({ type: 'ROOM_CHAT_MESSAGE' } & RoomChatMessage)
  | ({ type: 'ROOM_REACTION_MESSAGE' } & RoomReaction)
  | ({ type: 'ROOM_VOICE_SIGNAL' } & Omit<RoomVoiceSignal, 'seq'>)
  | ({ type: 'ROOM_VOICE_DISABLED_BY_HOST' } & RoomVoiceDisabled)
  | ({ type: 'ICE_SERVERS'; requestId: string } & IceServersReply)

function read<Value>(schema: v.GenericSchema<unknown, Value>, frame: unknown): Value | null {
  const { success, output } = v.safeParse(schema, frame)
  return success ? output : null
}

function hasType(frame: unknown, ...types: ServerFrame['type'][]): boolean {
  return v.is(v.object({ type: v.picklist(types) }), frame)
}

export function readReply(frame: unknown): RoomReply | null {
  return read(Reply, frame)
}

/** The public state that any frame may carry. */
export function readPublicSnapshot(frame: unknown): RoomPublicSnapshot | null {
  return read(v.object({ publicSnapshot }), frame)?.publicSnapshot ?? null
}

/** A seat's private state comes by itself or in the answer to a request. */
export function readPrivateSnapshot(frame: unknown): RoomPrivateSnapshot | null {
  if (!hasType(frame, 'PLAYER_PRIVATE_STATE', 'OK')) return null
  return read(v.object({ privateSnapshot }), frame)?.privateSnapshot ?? null
}

export function readChatMessage(frame: unknown): RoomChatMessage | null {
  return hasType(frame, 'ROOM_CHAT_MESSAGE') ? read(Chat, frame) : null
}

export function readReaction(frame: unknown): RoomReaction | null {
  return hasType(frame, 'ROOM_REACTION_MESSAGE') ? read(Reaction, frame) : null
}

export function readVoiceSignal(frame: unknown): Omit<RoomVoiceSignal, 'seq'> | null {
  return hasType(frame, 'ROOM_VOICE_SIGNAL') ? read(VoiceSignal, frame) : null
}

export function readVoiceDisabled(frame: unknown): RoomVoiceDisabled | null {
  return hasType(frame, 'ROOM_VOICE_DISABLED_BY_HOST') ? read(VoiceDisabled, frame) : null
}

export function readIceServers(frame: unknown): (IceServersReply & { requestId: string }) | null {
  return hasType(frame, 'ICE_SERVERS') ? read(IceServers, frame) : null
}
