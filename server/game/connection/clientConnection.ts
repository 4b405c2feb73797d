import type { Duplex } from 'node:stream'
import type { WebSocket } from 'ws'
import { closeWithDeadline } from '../../closeWithDeadline'
import { handleDisconnect } from '../disconnects'
import type { ClientConnection } from '../room'
import { textFrame } from '../textFrame'

const CLOSE_CODES = { wrongData: 1003, tooMuch: 1008, slow: 1013 }

const MAX_BUFFERED_BYTES = 1024 * 1024
/**
 * A player's page with more unsent data than this is treated as slow. The stream's own limit is smaller, so the stream
 * emits `drain` once the page has caught up.
 */
const SLOW_CLIENT_BYTES = 64 * 1024

type OpenConnection = {
  connection: ClientConnection
  /** Disconnects the player and ignores all further frames. */
  close(reason: keyof typeof CLOSE_CODES, message: string): void
}

export function openConnection(socket: WebSocket, stream: Duplex, ip: string): OpenConnection {
  const connection: ClientConnection = {
    ip,
    openedAtMs: performance.now(),
    get isOpen() {
      return socket.readyState === socket.OPEN
    },
    get isBehind() {
      return socket.bufferedAmount > SLOW_CLIENT_BYTES
    },
    seated: null,
    page: undefined,
    send: (frame) => connection.sendFrame(textFrame(JSON.stringify(frame))),
    sendFrame(frame) {
      if (!connection.isOpen) return
      if (socket.bufferedAmount > MAX_BUFFERED_BYTES) close('slow', 'too slow')
      else stream.write(frame)
    },
  }

  function close(reason: keyof typeof CLOSE_CODES, message: string): void {
    closeWithDeadline(socket, CLOSE_CODES[reason], message)
    socket.pause()
    // Closes the socket at once if the client has confirmed the close frame.
    stream.end()
    handleDisconnect(connection)
  }

  return { connection, close }
}
