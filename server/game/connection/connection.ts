/*
 * Receives the frames of one player's WebSocket, filters them and passes the valid ones on as
 * requests. A text frame is parsed, checked for a type and a request ID, counted against the rate
 * limits, measured and then handed to the queue, which keeps replies in order. Refused frames get
 * an error reply if they carry an ID, and a client that keeps sending them is disconnected.
 * Messages, control frames and socket events share one connection object, which leads to the
 * player's seat.
 */
import type { Duplex } from 'node:stream'
import type { RawData, WebSocket } from 'ws'
import type { ErrorCode } from '../../../src/engine/wire/errorCodes'
import { MAX_ID_LENGTH } from '../../../src/engine/wire/roomRequests'
import { PAGE_HIDDEN_CODE } from '../../../src/engine/wire/serverFrames'
import { terminateSoon } from '../../closeWithDeadline'
import { handleDisconnect } from '../disconnects'
import { errorFrame } from '../requestError'
import type { ClientConnection } from '../room'
import { countJoinAttempt, type RoomRegistry } from '../rooms/roomRegistry'
import { openConnection } from './clientConnection'
import { createFrameLimits } from './frameLimits'
import { handleRequest, type Request } from './handleRequest'

const MAX_FRAME_LENGTH = 4 * 1024

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Malformed JSON becomes null, so it takes the same path as valid JSON that is not an object: no
 * fields are found and the frame counts as bad.
 */
function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Handles the frames of a connection in the order in which they are received. */
export function serveConnection(
  socket: WebSocket,
  stream: Duplex,
  ip: string,
  registry: RoomRegistry,
): ClientConnection {
  const { connection, close } = openConnection(socket, stream, ip)
  const limits = createFrameLimits(registry.context.settings, () => countJoinAttempt(registry, ip))
  const requester = { registry, connection, stream }
  let pendingRequests: Promise<void> | null = null

  function reject(requestId: string, reason: ErrorCode): void {
    connection.send(errorFrame(requestId, reason))
  }

  function receive(data: RawData, isBinary: boolean): void {
    // Messages can still arrive while the socket is closing, and they must not reach the room.
    if (!connection.isOpen) return
    if (isBinary) {
      close('wrongData', 'text only')
      return
    }
    const text = data.toString()
    const frame = parse(text)
    const { type, requestId, accessToken } = isRecord(frame) ? frame : {}
    if (typeof requestId !== 'string' || typeof type !== 'string' || !requestId || requestId.length > MAX_ID_LENGTH) {
      // Without an ID the page could not match an error to its request, so such a frame is only
      // counted.
      if (typeof requestId === 'string' && requestId) reject(requestId, 'invalidRequest')
      if (!limits.takeBadFrame()) close('tooMuch', 'unreadable frames')
    } else if (!limits.take(type, accessToken !== undefined)) {
      reject(requestId, 'rateLimited')
      // Rejections have an allowance of their own, so a client over its limit first gets error
      // replies and is disconnected once that runs out too.
      if (!limits.takeRejectedFrame()) close('tooMuch', 'too many requests')
    } else if (type !== 'VOICE_SIGNAL' && Buffer.byteLength(text) > MAX_FRAME_LENGTH) {
      // The limit counts UTF-8 bytes: 2000 characters of three bytes each make 6000 bytes, which
      // is over 4096.
      reject(requestId, 'frameTooLarge')
    } else {
      enqueue({ type, requestId, fields: frame })
    }
  }

  /** Most requests are handled immediately. While one is waiting for the backend, later ones are queued. */
  function enqueue(request: Request): void {
    const work = pendingRequests
      ? pendingRequests.then(() => handleRequest(requester, request))
      : handleRequest(requester, request)
    // Without a promise the request is already answered, so there is nothing to wait for.
    if (!work) return
    const queued = work.finally(() => {
      // If B was queued while A was waiting, the field holds B's promise when A ends. It must
      // stay, or C would overtake B.
      if (pendingRequests === queued) pendingRequests = null
    })
    pendingRequests = queued
  }

  function countControlFrame(): void {
    if (connection.isOpen && !limits.takeControlFrame()) close('tooMuch', 'too many pings')
  }

  socket.on('message', receive)
  socket.on('ping', countControlFrame)
  socket.on('pong', countControlFrame)
  // Emitted when a slow connection can receive data again. The player then gets the current state of the table.
  stream.on('drain', () => connection.seated?.room.changed())
  // After a close by the server this runs a second time, but `seated` is already null then, so
  // nothing changes.
  socket.on('close', (code) => handleDisconnect(connection, code === PAGE_HIDDEN_CODE))
  // Frames that violate the protocol cause this event. The `close` event that follows disconnects the player.
  socket.on('error', () => terminateSoon(socket))
  return connection
}
