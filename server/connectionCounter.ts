import type { Duplex } from 'node:stream'
import { maxPerNetwork, networkOf } from './networkOf'

type Limits = { perIp: number; total: number }

/** Counts the open connections: in total, for each IP address, and for the larger network of the address. */
export function createConnectionCounter({ perIp, total }: Limits) {
  const openByIp = new Map<string, number>()
  const openByNetwork = new Map<string, number>()
  let totalOpen = 0

  function count(ip: string, change: 1 | -1): void {
    totalOpen += change
    changeCount(openByIp, ip, change)
    changeCount(openByNetwork, networkOf(ip), change)
  }

  return {
    /** Returns the limit that prevents another connection from this IP address, or null if there is none. */
    reachedLimit(ip: string): 'total' | 'perIp' | 'perNetwork' | null {
      if (totalOpen >= total) return 'total'
      if ((openByIp.get(ip) ?? 0) >= perIp) return 'perIp'
      return (openByNetwork.get(networkOf(ip)) ?? 0) >= maxPerNetwork(perIp, total) ? 'perNetwork' : null
    },
    /** Counts a connection until it closes. */
    add(ip: string, connection: Duplex): void {
      count(ip, 1)
      connection.once('close', () => count(ip, -1))
    },
  }
}

function changeCount(counts: Map<string, number>, key: string, change: 1 | -1): void {
  const next = (counts.get(key) ?? 0) + change
  if (next > 0) counts.set(key, next)
  else counts.delete(key)
}
