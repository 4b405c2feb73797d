import type { WebSocket } from 'ws'

/** The close frame needs time to reach the page, which does not come back by itself when the line goes without one. */
const FAREWELL_MS = 1000

export function sayFarewell(socket: WebSocket, code: number, words = ''): void {
  socket.close(code, words)
  cutSoon(socket)
}

/** However slowly the other side reads, the connection is gone after a second. */
export function cutSoon(socket: WebSocket): void {
  const timer = setTimeout(() => socket.terminate(), FAREWELL_MS)
  socket.once('close', () => clearTimeout(timer))
}
