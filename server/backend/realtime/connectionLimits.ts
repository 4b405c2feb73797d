import type { Duplex } from 'node:stream'
import { createConnectionCounter } from '../../connectionCounter'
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
  const connections = createConnectionCounter(MAX_CONNECTIONS)

  return {
    /** Counts a connection until it closes. Returns false if there are too many. */
    enter(ip: string, connection: Duplex): boolean {
      if (connections.reachedLimit(ip)) return false
      connections.add(ip, connection)
      return true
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
