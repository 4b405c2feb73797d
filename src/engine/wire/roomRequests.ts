import * as v from 'valibot'
import { SEATS } from '../rules/seats'

/** What a page may ask of the game server, by `type`. Fields that are not named here are ignored. */

export const LONGEST_ID = 100
/** A limit in bytes; browsers need a third of it. */
const LARGEST_VOICE_PAYLOAD = 16 * 1024
const id = v.pipe(v.string(), v.minLength(1), v.maxLength(LONGEST_ID))
const seat = v.picklist(SEATS)
const text = v.string()
/** Table codes are the same in small letters. */
const roomId = v.pipe(
  id,
  v.transform((code) => code.trim().toUpperCase()),
)

const asked = { requestId: id }
/** What the device calls its player, and tells nobody else: guests have no account to be recognised by. */
const guestId = v.optional(id)
const ofSeat = { ...asked, roomId, playerId: seat }
/**
 * The server acts once on each `commandId`, however often it comes, and only while the table still asks what the player
 * answered: `actionEpoch` is that of the state in which they did. Older pages name none.
 */
const command = {
  ...ofSeat,
  commandId: v.optional(v.pipe(text, v.maxLength(LONGEST_ID))),
  actionEpoch: v.optional(v.number()),
}
const cardId = v.optional(v.pipe(text, v.maxLength(LONGEST_ID)))
const bid = { ...command, bidValue: v.number(), cardId }

export const ROOM_REQUESTS = {
  PING: v.object(asked),
  CREATE_ROOM: v.object({
    ...asked,
    roomId,
    playerId: v.optional(seat),
    displayName: text,
    accessToken: v.optional(text),
    guestId,
  }),
  /** With a reconnect token the seat is bound again; with a seat alone that one is asked for, else any. */
  JOIN_ROOM: v.object({
    ...asked,
    roomId,
    playerId: v.optional(seat),
    displayName: text,
    accessToken: v.optional(text),
    guestId,
    reconnectToken: v.optional(text),
    /** `displayName` is a new name of somebody who sits there already. */
    renames: v.optional(v.boolean()),
    /** Which page asks: its connections come and go. */
    page: v.optional(id),
    /** The page sat there before and comes back by itself, so it leaves the seat to a page that has come since. */
    returns: v.optional(v.boolean()),
  }),
  SELECT_SEAT: v.object({ ...asked, roomId, targetSeatId: seat }),
  /** `fillsSeats`: should this player be the host, their page will call computer players to the free seats. */
  SET_READY: v.object({ ...ofSeat, ready: v.boolean(), fillsSeats: v.optional(v.boolean()) }),
  START_MATCH: v.object(ofSeat),
  START_MATCH_WITH_BOTS: v.object(ofSeat),
  /** A reconnect token gives up a seat held before, from wherever its person sits now. */
  LEAVE_ROOM: v.object({
    ...ofSeat,
    reconnectToken: v.optional(text),
    /** The page that sat there: its line was down as the player left a match for good. */
    page: v.optional(id),
  }),
  /** A request that says whose seat it means is granted only while that person still has one there. */
  GET_PUBLIC_STATE: v.object({
    ...asked,
    roomId,
    reconnectToken: v.optional(text),
    accessToken: v.optional(text),
    guestId,
  }),
  GET_PRIVATE_STATE: v.object(ofSeat),
  /** The page holds the cards of this hand. */
  ENTER_LIVE_TABLE: v.object(ofSeat),
  PLACE_ASK: v.object(bid),
  CALL_120: v.object({ ...command, bidValue: v.optional(v.number()), cardId }),
  COUNTER_BID: v.object(bid),
  PASS_ASK: v.object(command),
  SET_TRUMP: v.object({ ...command, trumpOwner: seat, trumpMode: v.picklist(['OPEN', 'HIDDEN']) }),
  /** The rules decide how the card lies, whatever `playClosed` says. */
  PLAY_CARD: v.object({ ...command, cardId, playClosed: v.optional(v.boolean()) }),
  START_NEXT_HAND: v.object(command),
  CHAT_MESSAGE: v.object({ ...asked, roomId, chatText: text }),
  REACTION_MESSAGE: v.object({ ...asked, roomId, reactionGlyph: text }),
  VOICE_SIGNAL: v.object({
    ...asked,
    roomId,
    toPlayerId: seat,
    voiceKind: v.picklist(['offer', 'answer', 'ice']),
    voicePayload: v.pipe(text, v.minLength(1), v.maxBytes(LARGEST_VOICE_PAYLOAD)),
  }),
  /** Voices go from browser to browser: without this, a table where people only talk would count as forgotten. */
  TALKING: v.object({ ...asked, roomId }),
  VOICE_DISABLE_BY_HOST: v.object({ ...asked, roomId }),
  GET_ICE_SERVERS: v.object(asked),
}

export type RoomRequestType = keyof typeof ROOM_REQUESTS

/** The fields of a request as a page writes them. */
export type RoomRequestFields<Type extends RoomRequestType> = v.InferInput<(typeof ROOM_REQUESTS)[Type]>

export type RoomRequest<Of extends RoomRequestType = RoomRequestType> = {
  [Type in Of]: { type: Type } & RoomRequestFields<Type>
}[Of]

/** The commands that move the game and so carry a `commandId`. */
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
