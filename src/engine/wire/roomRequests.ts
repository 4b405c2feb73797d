import * as v from 'valibot'
import { SEATS } from '../rules/seats'

export const MAX_ID_LENGTH = 100
/** Maximum size in bytes of a WebRTC signalling message for the voice chat. Browsers need about a third of it. */
const MAX_VOICE_PAYLOAD_BYTES = 16 * 1024
const id = v.pipe(v.string(), v.minLength(1), v.maxLength(MAX_ID_LENGTH))
const seat = v.picklist(SEATS)
const text = v.string()
/** Room codes are case-insensitive. */
const roomId = v.pipe(
  id,
  v.transform((code) => code.trim().toUpperCase()),
)

const withRequestId = { requestId: id }
/** A secret id that the device stores for a guest. It identifies the player, because guests have no account. */
const guestId = v.optional(id)
/**
 * The seat that the player's device has stored, at another table. If a friend has just come there from the requested table,
 * the player gets this seat again instead of a new one. `isLeaving` is true if the player had this seat when they opened the
 * page, and still sees the page. The page may then leave it without another tap.
 */
const ownSeat = v.optional(v.object({ roomId, reconnectToken: text, isLeaving: v.optional(v.boolean()) }))
const withSeat = { ...withRequestId, roomId, playerId: seat }
/**
 * The fields of a game command. The server executes each `commandId` only once, and rejects a command whose
 * `actionEpoch` is older than the state of the table. Older versions of the application send neither field.
 */
const commandFields = {
  ...withSeat,
  commandId: v.optional(v.pipe(text, v.maxLength(MAX_ID_LENGTH))),
  actionEpoch: v.optional(v.number()),
}
const cardId = v.optional(v.pipe(text, v.maxLength(MAX_ID_LENGTH)))
const bid = { ...commandFields, bidValue: v.number(), cardId }

/** The requests that a player's browser can send to the game server, by `type`. Unknown fields are ignored. */
export const ROOM_REQUESTS = {
  PING: v.object(withRequestId),
  CREATE_ROOM: v.object({
    ...withRequestId,
    roomId,
    playerId: v.optional(seat),
    displayName: text,
    accessToken: v.optional(text),
    guestId,
    page: v.optional(id),
    /** True if the page repeats the request automatically, as for `JOIN_ROOM`. */
    returns: v.optional(v.boolean()),
    ownSeat,
  }),
  /**
   * Takes a seat. With a reconnect token, the player gets the previous seat back. Otherwise `playerId` selects a seat;
   * if it is missing as well, the server chooses a free one.
   */
  JOIN_ROOM: v.object({
    ...withRequestId,
    roomId,
    playerId: v.optional(seat),
    displayName: text,
    accessToken: v.optional(text),
    guestId,
    reconnectToken: v.optional(text),
    /** True if the player is already seated and only changes the display name. */
    renames: v.optional(v.boolean()),
    /** Id of the browser tab, which stays the same when the page reconnects or is loaded again. */
    page: v.optional(id),
    /**
     * True if the page reconnects or joins automatically. If the player has opened the table in another tab or on another
     * device in the meantime, the seat stays there. A player who has joined another table stays at that one.
     */
    returns: v.optional(v.boolean()),
    ownSeat,
  }),
  SELECT_SEAT: v.object({ ...withRequestId, roomId, targetSeatId: seat }),
  /**
   * `fillsSeats` is true if the player wants bots to take the free seats. It counts only while this player is the host.
   */
  SET_READY: v.object({ ...withSeat, ready: v.boolean(), fillsSeats: v.optional(v.boolean()) }),
  START_MATCH: v.object(withSeat),
  START_MATCH_WITH_BOTS: v.object(withSeat),
  /**
   * Gives up the player's seat. With a reconnect token, this works even if the seat belongs to an earlier connection or,
   * with the device's guest id, to another tab. Without `page`, it then never ends a match in which the player takes part.
   */
  LEAVE_ROOM: v.object({
    ...withSeat,
    reconnectToken: v.optional(text),
    guestId,
    /** Id of the browser page. Sent with a token only if the player has agreed to leave a running match. */
    page: v.optional(id),
    /** The table that the player has joined instead. After a match, the player keeps the seat only for the rematch. */
    joinedRoomId: v.optional(roomId),
  }),
  /** With a token or guest id, the request succeeds only while that player still has a seat in the room. */
  GET_PUBLIC_STATE: v.object({
    ...withRequestId,
    roomId,
    reconnectToken: v.optional(text),
    accessToken: v.optional(text),
    guestId,
  }),
  GET_PRIVATE_STATE: v.object(withSeat),
  /** Sent when the page has received the cards of the current hand. */
  ENTER_LIVE_TABLE: v.object(withSeat),
  PLACE_ASK: v.object(bid),
  CALL_120: v.object({ ...commandFields, bidValue: v.optional(v.number()), cardId }),
  COUNTER_BID: v.object(bid),
  PASS_ASK: v.object(commandFields),
  SET_TRUMP: v.object({ ...commandFields, trumpOwner: seat, trumpMode: v.picklist(['OPEN', 'HIDDEN']) }),
  /** `playClosed` is ignored: the rules decide whether the card is played face down. */
  PLAY_CARD: v.object({ ...commandFields, cardId, playClosed: v.optional(v.boolean()) }),
  START_NEXT_HAND: v.object(commandFields),
  CHAT_MESSAGE: v.object({ ...withRequestId, roomId, chatText: text }),
  REACTION_MESSAGE: v.object({ ...withRequestId, roomId, reactionGlyph: text }),
  VOICE_SIGNAL: v.object({
    ...withRequestId,
    roomId,
    toPlayerId: seat,
    voiceKind: v.picklist(['offer', 'answer', 'ice']),
    voicePayload: v.pipe(text, v.minLength(1), v.maxBytes(MAX_VOICE_PAYLOAD_BYTES)),
  }),
  /**
   * Sent while players talk. Voice goes directly between browsers, so without this request the server would close the
   * room as idle.
   */
  TALKING: v.object({ ...withRequestId, roomId }),
  VOICE_DISABLE_BY_HOST: v.object({ ...withRequestId, roomId }),
  GET_ICE_SERVERS: v.object(withRequestId),
}

export type RoomRequestType = keyof typeof ROOM_REQUESTS

/** The fields of a request, as the page sends them. */
export type RoomRequestFields<Type extends RoomRequestType> = v.InferInput<(typeof ROOM_REQUESTS)[Type]>

export type RoomRequest<Of extends RoomRequestType = RoomRequestType> = {
  [Type in Of]: { type: Type } & RoomRequestFields<Type>
}[Of]

/** Requests that change the match; they carry a `commandId`. */
const GAME_COMMANDS = [
  'PLACE_ASK',
  'CALL_120',
  'COUNTER_BID',
  'PASS_ASK',
  'SET_TRUMP',
  'PLAY_CARD',
  'START_NEXT_HAND',
] as const satisfies readonly RoomRequestType[]
export type GameCommandType = (typeof GAME_COMMANDS)[number]
