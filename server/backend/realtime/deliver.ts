import type { WebSocket } from 'ws'
import { closeWithDeadline } from '../../closeWithDeadline'
import { encode } from './wire'

export const CLOSE_CODES = { tooMuch: 1008, slow: 1013 }
const MAX_BUFFERED_BYTES = 1024 * 1024

/** Closes a connection and ignores everything that the client still sends. */
export function disconnectSlowClient(socket: WebSocket, code: number) {
  closeWithDeadline(socket, code)
  socket.pause()
}

export function deliver(socket: WebSocket, text: string | Buffer) {
  if (socket.readyState !== socket.OPEN) return
  // Messages for a client that does not read them must not fill the memory.
  if (socket.bufferedAmount > MAX_BUFFERED_BYTES) disconnectSlowClient(socket, CLOSE_CODES.slow)
  else socket.send(text, { binary: false })
}

export const send = (socket: WebSocket, topic: string, event: string, payload: unknown) =>
  deliver(socket, encode({ joinRef: null, ref: null, topic, event, payload }))
