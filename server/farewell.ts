import type { WebSocket } from 'ws'

/** The time for the close frame to reach the page. Without a close frame, pages do not reconnect by themselves. */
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
