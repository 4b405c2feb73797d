import * as v from 'valibot'
import type { SeatId } from '../../src/engine/rules/seats'
import { ROOM_REQUESTS, type RoomRequestType } from '../../src/engine/wire/roomRequests'
import {
  call120,
  counterBid,
  oncePerCommand,
  passAsk,
  placeAsk,
  playCard,
  setTrump,
  startNextHand,
} from './gameCommands'
import {
  createRoom,
  ensureOwnSeat,
  giveUpSeat,
  joinRoom,
  selectSeat,
  setReady,
  start,
  startWithBots,
} from './lobbyRequests'
import { leave } from './otherTables'
import { ensure, RequestError } from './requestError'
import { type ClientConnection, isRunning, type SeatedPlayer } from './room'
import { closingReasonOf } from './rooms/closedRooms'
import { findRoom } from './rooms/findRoom'
import type { RoomRegistry } from './rooms/roomRegistry'
import { privateState, publicStateJson } from './snapshots'
import { chat, disableVoice, passVoiceSignal, react } from './tableTalk'

/** The fields of an `OK` reply. A string is the public state of the room, which already exists as JSON. */
export type ReplyFields = object | string | undefined
type Handler = (
  registry: RoomRegistry,
  connection: ClientConnection,
  fields: unknown,
) => ReplyFields | Promise<ReplyFields>

function parseFields<Schema extends v.GenericSchema>(schema: Schema, fields: unknown): v.InferOutput<Schema> {
  const { success, output } = v.safeParse(schema, fields)
  if (!success) throw new RequestError('invalidRequest')
  return output
}

function onRequest<Schema extends v.GenericSchema>(
  schema: Schema,
  result: (registry: RoomRegistry, connection: ClientConnection, request: v.InferOutput<Schema>) => ReturnType<Handler>,
): Handler {
  return (registry, connection, fields) => result(registry, connection, parseFields(schema, fields))
}

/**
 * Handles requests of seated players. The player is identified by the connection and not by the fields of the request.
 */
function seatedPlayerHandler<Schema extends v.GenericSchema<unknown, { roomId: string; playerId?: SeatId }>>(
  schema: Schema,
  result: (seated: SeatedPlayer, request: v.InferOutput<Schema>, registry: RoomRegistry) => ReplyFields,
): Handler {
  return (registry, connection, fields) => {
    const request = parseFields(schema, fields)
    const { seated } = connection
    const closing = seated ? null : closingReasonOf(registry, request.roomId)
    if (closing) throw new RequestError(closing)
    const isOwn = seated?.room.code === request.roomId && (request.playerId ?? seated.seat.id) === seated.seat.id
    ensure(seated && isOwn, 'notSeated')
    return result(seated, request, registry)
  }
}

/** Handles requests whose reply has no fields. */
function onAction<Schema extends v.GenericSchema<unknown, { roomId: string; playerId?: SeatId }>>(
  schema: Schema,
  act: (seated: SeatedPlayer, request: v.InferOutput<Schema>, registry: RoomRegistry) => void,
): Handler {
  return seatedPlayerHandler(schema, (seated, request, registry) => {
    seated.room.lastActivityAtMs = seated.room.context.now()
    act(seated, request, registry)
    return undefined
  })
}

/** Limits the number of chat messages and reactions per seat. */
function tableTalkRequest<Request>(talk: (seated: SeatedPlayer, request: Request, registry: RoomRegistry) => void) {
  return (seated: SeatedPlayer, request: Request, registry: RoomRegistry): void => {
    ensure(seated.seat.talk.take(seated.room.context.now() / seated.room.context.settings.clockScale), 'rateLimited')
    talk(seated, request, registry)
  }
}

const REQUESTS = ROOM_REQUESTS

const leaveRoom = onAction(REQUESTS.LEAVE_ROOM, (seated, _, registry) => leave(seated, registry))

/** `PING` and `GET_ICE_SERVERS` have other reply types and are handled by the connection itself. */
export const HANDLERS: Readonly<Record<Exclude<RoomRequestType, 'PING' | 'GET_ICE_SERVERS'>, Handler>> = {
  CREATE_ROOM: onRequest(REQUESTS.CREATE_ROOM, createRoom),
  JOIN_ROOM: onRequest(REQUESTS.JOIN_ROOM, joinRoom),
  GET_PUBLIC_STATE: onRequest(REQUESTS.GET_PUBLIC_STATE, (registry, connection, { roomId, requestId: _, ...proof }) => {
    const room = findRoom(registry, roomId, connection)
    const namesSeat = Object.values(proof).some((value) => value !== undefined)
    if (!namesSeat) return publicStateJson(room, connection.seated?.room !== room)
    return ensureOwnSeat(registry, room, proof).then(() => publicStateJson(room, false))
  }),
  GET_PRIVATE_STATE: seatedPlayerHandler(REQUESTS.GET_PRIVATE_STATE, ({ room, seat }) => ({
    privateSnapshot: privateState(room, seat.id),
  })),
  SELECT_SEAT: seatedPlayerHandler(REQUESTS.SELECT_SEAT, selectSeat),
  SET_READY: onAction(REQUESTS.SET_READY, setReady),
  START_MATCH: onAction(REQUESTS.START_MATCH, start),
  START_MATCH_WITH_BOTS: onAction(REQUESTS.START_MATCH_WITH_BOTS, startWithBots),
  LEAVE_ROOM: onRequest(REQUESTS.LEAVE_ROOM, (registry, connection, { reconnectToken, ...request }) => {
    const room = reconnectToken === undefined ? connection.seated?.room : registry.rooms.get(request.roomId)
    if (reconnectToken === undefined) leaveRoom(registry, connection, request)
    else if (room) giveUpSeat(registry, connection, room, { reconnectToken, ...request })
    // The reply waits until the backend has charged the player, because the lobby then shows the player's coins.
    return room && isRunning(room) ? room.record.whenConfirmed().then(() => undefined) : undefined
  }),
  // The player's page sends this request automatically, so it does not count as activity of the player.
  ENTER_LIVE_TABLE: seatedPlayerHandler(REQUESTS.ENTER_LIVE_TABLE, ({ room, seat }) => {
    seat.seenHand = room.match?.handNumber ?? 0
    room.changed()
    return undefined
  }),
  PLACE_ASK: onAction(REQUESTS.PLACE_ASK, oncePerCommand(placeAsk)),
  CALL_120: onAction(REQUESTS.CALL_120, oncePerCommand(call120)),
  COUNTER_BID: onAction(REQUESTS.COUNTER_BID, oncePerCommand(counterBid)),
  PASS_ASK: onAction(REQUESTS.PASS_ASK, oncePerCommand(passAsk)),
  SET_TRUMP: onAction(REQUESTS.SET_TRUMP, oncePerCommand(setTrump)),
  PLAY_CARD: onAction(REQUESTS.PLAY_CARD, oncePerCommand(playCard)),
  START_NEXT_HAND: onAction(REQUESTS.START_NEXT_HAND, oncePerCommand(startNextHand)),
  CHAT_MESSAGE: onAction(REQUESTS.CHAT_MESSAGE, tableTalkRequest(chat)),
  REACTION_MESSAGE: onAction(REQUESTS.REACTION_MESSAGE, tableTalkRequest(react)),
  // The player's page repeats these WebRTC signalling messages automatically, so they do not count as activity of the
  // player.
  VOICE_SIGNAL: seatedPlayerHandler(REQUESTS.VOICE_SIGNAL, (seated, signal) => {
    passVoiceSignal(seated, signal)
    return undefined
  }),
  TALKING: onAction(REQUESTS.TALKING, () => {}),
  VOICE_DISABLE_BY_HOST: onAction(REQUESTS.VOICE_DISABLE_BY_HOST, disableVoice),
}
