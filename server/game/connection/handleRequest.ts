import type { Duplex } from 'node:stream'
import type { RoomRequestType } from '../../../src/engine/wire/roomRequests'
import { handleDisconnect } from '../disconnects'
import { errorFrame, RequestError } from '../requestError'
import { HANDLERS, type ReplyFields } from '../requests'
import type { ClientConnection } from '../room'
import type { RoomRegistry } from '../rooms/roomRegistry'
import { textFrame } from '../textFrame'
import { iceServersFor } from './iceServers'

/** The client that sent the request, and the stream for the reply. */
type RequestContext = { registry: RoomRegistry; connection: ClientConnection; stream: Duplex }

export type Request = { type: string; requestId: string; fields: unknown }

/** Returns a promise only if the reply has to wait for the backend. */
export function handleRequest(
  requester: RequestContext,
  { type, requestId, fields }: Request,
): Promise<void> | undefined {
  const { registry, connection } = requester
  if (type === 'PING') {
    connection.send({ type: 'PONG', requestId })
    return
  }
  if (type === 'GET_ICE_SERVERS') {
    const servers = iceServersFor(registry.context.settings, connection.seated)
    connection.send({ type: 'ICE_SERVERS', requestId, ...servers })
    return
  }
  try {
    if (!isHandled(type)) throw new RequestError('unknownRequest')
    const result = HANDLERS[type](registry, connection, fields)
    if (result instanceof Promise) return respondWhenReady(requester, result, type, requestId)
    sendReply(requester, requestId, result)
  } catch (error) {
    sendError(connection, type, requestId, error)
  }
}

async function respondWhenReady(
  requester: RequestContext,
  result: Promise<ReplyFields>,
  type: string,
  requestId: string,
): Promise<void> {
  const { connection } = requester
  try {
    sendReply(requester, requestId, await result)
  } catch (error) {
    sendError(connection, type, requestId, error)
  }
  // If the page disconnected while the backend was being called, its player is marked as disconnected and can return to
  // the seat.
  if (!connection.isOpen) handleDisconnect(connection)
}

function sendReply({ stream, connection }: RequestContext, requestId: string, reply: ReplyFields): void {
  sendInOneWrite(stream)
  const start = `{"type":"OK","requestId":${JSON.stringify(requestId)}`
  if (typeof reply === 'string') connection.sendFrame(textFrame(`${start},"publicSnapshot":${reply}}`))
  else connection.send({ type: 'OK', requestId, ...reply })
}

function sendError(connection: ClientConnection, type: string, requestId: string, error: unknown): void {
  const isKnown = error instanceof RequestError
  if (!isKnown) console.error(`game server: ${type} failed in room ${connection.seated?.room.code}`, error)
  connection.send(errorFrame(requestId, isKnown ? error.reason : 'notAllowed'))
}

/** Sends the reply and the snapshots that follow it in a single write. */
function sendInOneWrite(stream: Duplex): void {
  stream.cork()
  process.nextTick(() => stream.uncork())
}

function isHandled(type: string): type is Exclude<RoomRequestType, 'PING' | 'GET_ICE_SERVERS'> {
  return Object.hasOwn(HANDLERS, type)
}
