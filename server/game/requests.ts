import * as v from 'valibot'
import type { SeatId } from '../../src/engine/rules/seats'
import { ROOM_REQUESTS, type RoomRequestType } from '../../src/engine/wire/roomRequests'
import { call120, counterBid, once, passAsk, placeAsk, playCard, setTrump, startNextHand } from './gameCommands'
import { closingOf } from './hall/closedRooms'
import { findRoom } from './hall/findRoom'
import type { Hall } from './hall/hall'
import {
  createRoom,
  demandOwnSeat,
  giveUpSeat,
  joinRoom,
  leave,
  selectSeat,
  setReady,
  start,
  startWithComputers,
} from './lobbyRequests'
import { demand, Refusal } from './refusal'
import { type Held, isRunning, type Link } from './room'
import { privateState, publicStateText } from './snapshots'
import { chat, disableVoice, passVoiceSignal, react } from './tableTalk'

/** The fields of an `OK` reply. A string is the public state of the room, which already exists as JSON. */
export type Answer = object | string | undefined
type Handler = (hall: Hall, link: Link, fields: unknown) => Answer | Promise<Answer>

function read<Schema extends v.GenericSchema>(schema: Schema, fields: unknown): v.InferOutput<Schema> {
  const { success, output } = v.safeParse(schema, fields)
  if (!success) throw new Refusal('invalidRequest')
  return output
}

function onRequest<Schema extends v.GenericSchema>(
  schema: Schema,
  answer: (hall: Hall, link: Link, request: v.InferOutput<Schema>) => ReturnType<Handler>,
): Handler {
  return (hall, link, fields) => answer(hall, link, read(schema, fields))
}

/**
 * Handles requests of seated players. The player is identified by the connection and not by the fields of the request.
 */
function onSeated<Schema extends v.GenericSchema<unknown, { roomId: string; playerId?: SeatId }>>(
  schema: Schema,
  answer: (held: Held, request: v.InferOutput<Schema>, hall: Hall) => Answer,
): Handler {
  return (hall, link, fields) => {
    const request = read(schema, fields)
    const { held } = link
    const closing = held ? null : closingOf(hall, request.roomId)
    if (closing) throw new Refusal(closing)
    const isOwn = held?.room.code === request.roomId && (request.playerId ?? held.seat.id) === held.seat.id
    demand(held && isOwn, 'notSeated')
    return answer(held, request, hall)
  }
}

/** Handles requests whose reply has no fields. */
function onDeed<Schema extends v.GenericSchema<unknown, { roomId: string; playerId?: SeatId }>>(
  schema: Schema,
  act: (held: Held, request: v.InferOutput<Schema>, hall: Hall) => void,
): Handler {
  return onSeated(schema, (held, request, hall) => {
    held.room.touchedAtMs = held.room.house.now()
    act(held, request, hall)
    return undefined
  })
}

/** Limits chat, reactions and voice signals by seat. */
function talking<Request>(talk: (held: Held, request: Request, hall: Hall) => void) {
  return (held: Held, request: Request, hall: Hall): void => {
    demand(held.seat.talk.take(held.room.house.now() / held.room.house.settings.clockScale), 'rateLimited')
    talk(held, request, hall)
  }
}

const R = ROOM_REQUESTS

const leaveHere = onDeed(R.LEAVE_ROOM, leave)

/** `PING` and `GET_ICE_SERVERS` have other reply types and are handled by the connection itself. */
export const HANDLERS: Readonly<Record<Exclude<RoomRequestType, 'PING' | 'GET_ICE_SERVERS'>, Handler>> = {
  CREATE_ROOM: onRequest(R.CREATE_ROOM, createRoom),
  JOIN_ROOM: onRequest(R.JOIN_ROOM, joinRoom),
  GET_PUBLIC_STATE: onRequest(R.GET_PUBLIC_STATE, (hall, link, { roomId, requestId: _, ...proof }) => {
    const room = findRoom(hall, roomId, link)
    const isSeatAskedFor = Object.values(proof).some((part) => part !== undefined)
    if (!isSeatAskedFor) return publicStateText(room, link.held?.room !== room)
    return demandOwnSeat(hall, room, proof).then(() => publicStateText(room, false))
  }),
  GET_PRIVATE_STATE: onSeated(R.GET_PRIVATE_STATE, ({ room, seat }) => ({
    privateSnapshot: privateState(room, seat.id),
  })),
  SELECT_SEAT: onSeated(R.SELECT_SEAT, selectSeat),
  SET_READY: onDeed(R.SET_READY, setReady),
  START_MATCH: onDeed(R.START_MATCH, start),
  START_MATCH_WITH_BOTS: onDeed(R.START_MATCH_WITH_BOTS, startWithComputers),
  LEAVE_ROOM: onRequest(R.LEAVE_ROOM, (hall, link, { roomId, reconnectToken, page, ...request }) => {
    const room = reconnectToken === undefined ? link.held?.room : hall.rooms.get(roomId)
    if (reconnectToken === undefined) leaveHere(hall, link, { roomId, ...request })
    else giveUpSeat(room, reconnectToken, page)
    // The reply waits until the backend has charged the player, because the next page shows the player's coins.
    return room && isRunning(room) ? room.record.settled().then(() => undefined) : undefined
  }),
  // Pages send this request automatically, so it does not count as activity of the player.
  ENTER_LIVE_TABLE: onSeated(R.ENTER_LIVE_TABLE, ({ room, seat }) => {
    seat.seenHand = room.match?.handNumber ?? 0
    room.changed()
    return undefined
  }),
  PLACE_ASK: onDeed(R.PLACE_ASK, once(placeAsk)),
  CALL_120: onDeed(R.CALL_120, once(call120)),
  COUNTER_BID: onDeed(R.COUNTER_BID, once(counterBid)),
  PASS_ASK: onDeed(R.PASS_ASK, once(passAsk)),
  SET_TRUMP: onDeed(R.SET_TRUMP, once(setTrump)),
  PLAY_CARD: onDeed(R.PLAY_CARD, once(playCard)),
  START_NEXT_HAND: onDeed(R.START_NEXT_HAND, once(startNextHand)),
  CHAT_MESSAGE: onDeed(R.CHAT_MESSAGE, talking(chat)),
  REACTION_MESSAGE: onDeed(R.REACTION_MESSAGE, talking(react)),
  // Pages repeat these signals automatically, so they do not count as activity of the player.
  VOICE_SIGNAL: onSeated(R.VOICE_SIGNAL, (held, signal) => {
    passVoiceSignal(held, signal)
    return undefined
  }),
  TALKING: onDeed(R.TALKING, () => {}),
  VOICE_DISABLE_BY_HOST: onDeed(R.VOICE_DISABLE_BY_HOST, disableVoice),
}
