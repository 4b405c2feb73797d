import type { Duplex } from 'node:stream'

type Limits = { perIp: number; total?: number }

/** Counts the open connections, in total and for each IP address. */
export function createConnectionCounter({ perIp, total = Number.POSITIVE_INFINITY }: Limits) {
  const openByIp = new Map<string, number>()
  let totalOpen = 0

  function countClosed(ip: string): void {
    totalOpen -= 1
    const remaining = (openByIp.get(ip) ?? 1) - 1
    if (remaining > 0) openByIp.set(ip, remaining)
    else openByIp.delete(ip)
  }

  return {
    /** Returns the limit that prevents another connection from this IP address, or null if there is none. */
    reachedLimit(ip: string): 'total' | 'perIp' | null {
      if (totalOpen >= total) return 'total'
      return (openByIp.get(ip) ?? 0) >= perIp ? 'perIp' : null
    },
    /** Counts a connection until it closes. */
    add(ip: string, connection: Duplex): void {
      totalOpen += 1
      openByIp.set(ip, (openByIp.get(ip) ?? 0) + 1)
      connection.once('close', () => countClosed(ip))
    },
  }
}
