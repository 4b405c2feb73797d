import type { WebSocket } from 'ws'

/**
 * Gives the close frame time to reach the page. Pages do not reconnect by themselves if the connection ends without
 * one.
 */
const FAREWELL_MS = 1000

export function sayFarewell(socket: WebSocket, code: number, words = ''): void {
  socket.close(code, words)
  cutSoon(socket)
}

/** Ends the connection after a second, even if the other side reads slowly. */
export function cutSoon(socket: WebSocket): void {
  const timer = setTimeout(() => socket.terminate(), FAREWELL_MS)
  socket.once('close', () => clearTimeout(timer))
}
