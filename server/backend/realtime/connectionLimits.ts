import { createAddressAllowances, createAllowance } from '../../rateLimits'

/** Pages join about five channels, and join all of them again after a reconnect. */
const MESSAGES = { perSecond: 10, burst: 300 }
const UNREADABLE = { perSecond: 20 / 60, burst: 20 }
const KILOBYTE = 1024
const BYTES_OF_ADDRESS = { perSecond: 256 * KILOBYTE, burst: 4096 * KILOBYTE }
const MOST_CONNECTIONS = { ofAddress: 100, ofAll: 2000 }

/** Limits the messages per connection, and the bytes and connections per IP address. */
export function createConnectionLimits(now: () => number) {
  const bytesOf = createAddressAllowances(BYTES_OF_ADDRESS)
  const open = new Map<string, number>()
  let openInAll = 0

  return {
    /** Returns a function to call when the connection closes, or `undefined` if there are too many connections. */
    enter(address: string): (() => void) | undefined {
      const before = open.get(address) ?? 0
      if (before >= MOST_CONNECTIONS.ofAddress || openInAll >= MOST_CONNECTIONS.ofAll) return undefined
      open.set(address, before + 1)
      openInAll += 1
      return () => {
        openInAll -= 1
        const left = (open.get(address) ?? 1) - 1
        if (left > 0) open.set(address, left)
        else open.delete(address)
      }
    },
    ofConnection(address: string) {
      const messages = createAllowance(MESSAGES)
      const unreadable = createAllowance(UNREADABLE)
      return {
        /** Returns false above the limit of messages or bytes. */
        takeMessage: (bytes: number) => messages.take(now()) && bytesOf(address, now()).take(now(), bytes),
        takeUnreadable: () => unreadable.take(now()),
      }
    },
  }
}

export type ConnectionLimits = ReturnType<typeof createConnectionLimits>
