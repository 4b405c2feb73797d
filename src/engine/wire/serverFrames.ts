import * as v from 'valibot'
import { SEATS } from '../rules/seats'
import { ERROR_TEXTS, type ErrorCode, isErrorCode } from './errorCodes'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from './roomSnapshots'

/**
 * Parsers for the messages of the game server. A message may have several parts, for example a response with the public
 * and the private state of the match. Each parser returns its part, or null if that part is missing or invalid.
 */

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Snapshots are only checked for being objects, because they are large and come from our own server. */
const publicSnapshot = v.custom<RoomPublicSnapshot>(isRecord)
const privateSnapshot = v.custom<RoomPrivateSnapshot>(isRecord)

const text = v.string()
const optionalField = <Value>(schema: v.GenericSchema<unknown, Value>) => v.fallback(v.optional(schema), undefined)

const Reply = v.object({
  type: v.picklist(['OK', 'ICE_SERVERS', 'ERROR']),
  requestId: v.pipe(text, v.minLength(1)),
  /** Error code. Missing from older servers, and ignored if this version of the application does not know it. */
  reason: optionalField(v.custom<ErrorCode>(isErrorCode)),
  /** Text of the error. */
  error: optionalField(text),
  roomId: optionalField(text),
  playerId: optionalField(v.picklist(SEATS)),
  /** The player's name at this table. */
  displayName: optionalField(text),
  /** The token with which the player gets the seat back after reconnecting. */
  reconnectToken: optionalField(text),
  reconnectTokenExpiresAt: optionalField(text),
  /** The server's time, sent with responses that contain a deadline, for devices whose clock is wrong. */
  serverTimeMs: optionalField(v.number()),
  publicSnapshot: optionalField(publicSnapshot),
  privateSnapshot: optionalField(privateSnapshot),
  /** In the format of `RTCConfiguration.iceServers`. */
  iceServers: optionalField(v.array(v.custom<RTCIceServer>(isRecord))),
  /** Whether `iceServers` contains a TURN relay. */
  turnEnabled: optionalField(v.boolean()),
})
export type RoomReply = v.InferOutput<typeof Reply>
/** The error code and text of a failed request. */
export type ServerError = Pick<RoomReply, 'reason' | 'error'>

/**
 * The `requestId` of the `ERROR` that a browser tab gets when its player continues in another tab or on another device.
 * The old tab must then not reconnect.
 */
export const SEAT_ELSEWHERE = ERROR_TEXTS.seatElsewhere

/**
 * The code with which a page closes its connection while the player does not see it and is not ready. The player may have
 * moved to another browser and joined a second time.
 */
export const PAGE_HIDDEN_CODE = 4001

/**
 * The `requestId` of the `ERROR` that a page gets when its player has lost the seat. The reason is that of the room's end,
 * or `joinedElsewhere` if only this player has left: by joining another table in another tab or on another device.
 */
export const SEAT_LOST = 'table-closed'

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
/** A WebRTC signalling message for the voice chat. `seq` is a running number that the receiver adds. */
export type RoomVoiceSignal = v.InferOutput<typeof VoiceSignal> & { seq: number }

const VoiceDisabled = v.object({ byPlayerId: text, sentAt: text })
export type RoomVoiceDisabled = v.InferOutput<typeof VoiceDisabled>

/** The servers that help the voice chat to connect players. */
export type IceServersReply = { iceServers: RTCIceServer[]; turnEnabled: boolean }

export type ServerFrame =
  | RoomReply
  | { type: 'PONG'; requestId: string }
  | { type: 'ROOM_STATE'; publicSnapshot: RoomPublicSnapshot }
  | { type: 'PLAYER_PRIVATE_STATE'; privateSnapshot: RoomPrivateSnapshot }
  | ({ type: 'ROOM_CHAT_MESSAGE' } & RoomChatMessage)
  | ({ type: 'ROOM_REACTION_MESSAGE' } & RoomReaction)
  | ({ type: 'ROOM_VOICE_SIGNAL' } & Omit<RoomVoiceSignal, 'seq'>)
  | ({ type: 'ROOM_VOICE_DISABLED_BY_HOST' } & RoomVoiceDisabled)

function parse<Value>(schema: v.GenericSchema<unknown, Value>, frame: unknown): Value | null {
  const { success, output } = v.safeParse(schema, frame)
  return success ? output : null
}

function hasType(frame: unknown, ...types: ServerFrame['type'][]): boolean {
  return v.is(v.object({ type: v.picklist(types) }), frame)
}

export function readReply(frame: unknown): RoomReply | null {
  return parse(Reply, frame)
}

/** Returns the public state, which any message may contain. */
export function readPublicSnapshot(frame: unknown): RoomPublicSnapshot | null {
  return parse(v.object({ publicSnapshot }), frame)?.publicSnapshot ?? null
}

/** Returns a seat's private state, which is sent separately or in the response to a request. */
export function readPrivateSnapshot(frame: unknown): RoomPrivateSnapshot | null {
  if (!hasType(frame, 'PLAYER_PRIVATE_STATE', 'OK')) return null
  return parse(v.object({ privateSnapshot }), frame)?.privateSnapshot ?? null
}

export function readChatMessage(frame: unknown): RoomChatMessage | null {
  return hasType(frame, 'ROOM_CHAT_MESSAGE') ? parse(Chat, frame) : null
}

export function readReaction(frame: unknown): RoomReaction | null {
  return hasType(frame, 'ROOM_REACTION_MESSAGE') ? parse(Reaction, frame) : null
}

export function readVoiceSignal(frame: unknown): Omit<RoomVoiceSignal, 'seq'> | null {
  return hasType(frame, 'ROOM_VOICE_SIGNAL') ? parse(VoiceSignal, frame) : null
}

export function readVoiceDisabled(frame: unknown): RoomVoiceDisabled | null {
  return hasType(frame, 'ROOM_VOICE_DISABLED_BY_HOST') ? parse(VoiceDisabled, frame) : null
}
