import { createIpRateLimiter, createRateLimiter } from '../../rateLimits'

/** Messages per connection: enough for a page that joins all of its channels (about five) again after a reconnect. */
const MESSAGE_RATE = { perSecond: 10, burst: 300 }
const UNREADABLE_MESSAGE_RATE = { perSecond: 20 / 60, burst: 20 }
const KILOBYTE = 1024
const BYTES_PER_IP = { perSecond: 256 * KILOBYTE, burst: 4096 * KILOBYTE }
const MAX_CONNECTIONS = { perIp: 100, total: 2000 }

/** Limits the messages per connection, and the bytes and connections per IP address. */
export function createConnectionLimits(now: () => number) {
  const byteLimiter = createIpRateLimiter(BYTES_PER_IP)
  const openByIp = new Map<string, number>()
  let totalOpen = 0

  return {
    /** Returns a function to call when the connection closes, or `undefined` if there are too many connections. */
    enter(ip: string): (() => void) | undefined {
      const before = openByIp.get(ip) ?? 0
      if (before >= MAX_CONNECTIONS.perIp || totalOpen >= MAX_CONNECTIONS.total) return undefined
      openByIp.set(ip, before + 1)
      totalOpen += 1
      return () => {
        totalOpen -= 1
        const remaining = (openByIp.get(ip) ?? 1) - 1
        if (remaining > 0) openByIp.set(ip, remaining)
        else openByIp.delete(ip)
      }
    },
    ofConnection(ip: string) {
      const messages = createRateLimiter(MESSAGE_RATE)
      const unreadable = createRateLimiter(UNREADABLE_MESSAGE_RATE)
      return {
        /** Returns false above the limit of messages or bytes. */
        takeMessage: (bytes: number) => messages.take(now()) && byteLimiter(ip, now()).take(now(), bytes),
        takeUnreadable: () => unreadable.take(now()),
      }
    },
  }
}

export type ConnectionLimits = ReturnType<typeof createConnectionLimits>
