import { createIpRateLimiter, createRateLimiter } from '../../rateLimits'

/** Pages join about five channels, and join all of them again after a reconnect. */
const MESSAGE_RATE = { perSecond: 10, burst: 300 }
const UNREADABLE_MESSAGE_RATE = { perSecond: 20 / 60, burst: 20 }
const KILOBYTE = 1024
const BYTES_PER_IP = { perSecond: 256 * KILOBYTE, burst: 4096 * KILOBYTE }
const MAX_CONNECTIONS = { ofAddress: 100, ofAll: 2000 }

/** Limits the messages per connection, and the bytes and connections per IP address. */
export function createConnectionLimits(now: () => number) {
  const bytesOf = createIpRateLimiter(BYTES_PER_IP)
  const open = new Map<string, number>()
  let openInAll = 0

  return {
    /** Returns a function to call when the connection closes, or `undefined` if there are too many connections. */
    enter(ip: string): (() => void) | undefined {
      const before = open.get(ip) ?? 0
      if (before >= MAX_CONNECTIONS.ofAddress || openInAll >= MAX_CONNECTIONS.ofAll) return undefined
      open.set(ip, before + 1)
      openInAll += 1
      return () => {
        openInAll -= 1
        const left = (open.get(ip) ?? 1) - 1
        if (left > 0) open.set(ip, left)
        else open.delete(ip)
      }
    },
    ofConnection(ip: string) {
      const messages = createRateLimiter(MESSAGE_RATE)
      const unreadable = createRateLimiter(UNREADABLE_MESSAGE_RATE)
      return {
        /** Returns false above the limit of messages or bytes. */
        takeMessage: (bytes: number) => messages.take(now()) && bytesOf(ip, now()).take(now(), bytes),
        takeUnreadable: () => unreadable.take(now()),
      }
    },
  }
}

export type ConnectionLimits = ReturnType<typeof createConnectionLimits>
