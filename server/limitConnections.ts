import type { Server } from 'node:http'
import { rateLimitKeyOf } from './networkOf'

/**
 * Limits the open connections of each IP address. Even an idle connection needs a file descriptor, so a single client
 * with thousands of them could block all others. Do not use it behind a proxy, where all connections have the same
 * address.
 */
export function limitConnections(server: Server, maxPerIp: number): void {
  const openByIp = new Map<string, number>()
  server.on('connection', (socket) => {
    const ip = rateLimitKeyOf(socket.remoteAddress ?? '')
    const openCount = openByIp.get(ip) ?? 0
    if (openCount >= maxPerIp) {
      socket.destroy()
      return
    }
    openByIp.set(ip, openCount + 1)
    socket.once('close', () => {
      const remaining = (openByIp.get(ip) ?? 1) - 1
      if (remaining > 0) openByIp.set(ip, remaining)
      else openByIp.delete(ip)
    })
  })
}
