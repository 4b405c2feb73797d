import type { Duplex } from 'node:stream'
import type { RawData, WebSocket } from 'ws'
import type { RefusalReason } from '../../../src/engine/wire/refusals'
import { LONGEST_ID } from '../../../src/engine/wire/roomRequests'
import { cutSoon } from '../../farewell'
import { dropLink } from '../drops'
import { type Hall, takeEntry } from '../hall/hall'
import { refusalFrame } from '../refusal'
import type { Link } from '../room'
import { answerRequest, type Request } from './answerRequest'
import { createFrameLimits } from './frameLimits'
import { openLink } from './openLink'

const LONGEST_FRAME = 4 * 1024

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Handles the frames of a connection in the order in which they are received. */
export function serveConnection(socket: WebSocket, stream: Duplex, address: string, hall: Hall): Link {
  const { link, close } = openLink(socket, stream, address)
  const limits = createFrameLimits(hall.house.settings, () => takeEntry(hall, address))
  const asker = { hall, link, stream }
  let line: Promise<void> | null = null

  function refuse(requestId: string, reason: RefusalReason): void {
    link.send(refusalFrame(requestId, reason))
  }

  function receive(data: RawData, isBinary: boolean): void {
    if (!link.isOpen) return
    if (isBinary) {
      close('wrongData', 'text only')
      return
    }
    const text = data.toString()
    const frame = parse(text)
    const { type, requestId, accessToken } = isRecord(frame) ? frame : {}
    if (typeof requestId !== 'string' || typeof type !== 'string' || !requestId || requestId.length > LONGEST_ID) {
      if (typeof requestId === 'string' && requestId) refuse(requestId, 'invalidRequest')
      if (!limits.takeBadFrame()) close('tooMuch', 'unreadable frames')
    } else if (!limits.take(type, accessToken !== undefined)) {
      refuse(requestId, 'rateLimited')
      if (!limits.takeRefusal()) close('tooMuch', 'too many requests')
    } else if (type !== 'VOICE_SIGNAL' && Buffer.byteLength(text) > LONGEST_FRAME) {
      refuse(requestId, 'frameTooLarge')
    } else {
      enqueue({ type, requestId, fields: frame })
    }
  }

  /** Most requests are handled immediately. While one is waiting for the backend, later ones are queued. */
  function enqueue(request: Request): void {
    const work = line ? line.then(() => answerRequest(asker, request)) : answerRequest(asker, request)
    if (!work) return
    const mine = work.finally(() => {
      if (line === mine) line = null
    })
    line = mine
  }

  function countControlFrame(): void {
    if (link.isOpen && !limits.takeControlFrame()) close('tooMuch', 'too many pings')
  }

  socket.on('message', receive)
  socket.on('ping', countControlFrame)
  socket.on('pong', countControlFrame)
  // Emitted when a slow page can receive data again. The page then gets the current state of the table.
  stream.on('drain', () => link.held?.room.changed())
  socket.on('close', () => dropLink(link))
  // Caused by frames that violate the protocol. The player is disconnected by the `close` event that follows.
  socket.on('error', () => cutSoon(socket))
  return link
}
