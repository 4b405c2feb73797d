import type { WebSocket } from 'ws'

/** The time for the close frame to reach the page. Without a close frame, pages do not reconnect by themselves. */
const CLOSE_TIMEOUT_MS = 1000

export function closeWithDeadline(socket: WebSocket, code: number, reason = ''): void {
  socket.close(code, reason)
  terminateSoon(socket)
}

/** Ends the connection after a second, even if the other side reads slowly. */
export function terminateSoon(socket: WebSocket): void {
  const timer = setTimeout(() => socket.terminate(), CLOSE_TIMEOUT_MS)
  socket.once('close', () => clearTimeout(timer))
}
