import type { Server } from 'node:http'
import { createConnectionCounter } from './connectionCounter'
import { rateLimitKeyOf } from './networkOf'

/**
 * Limits the open connections of each IP address. Even an idle connection needs a file descriptor, so a single client
 * with thousands of them could block all others. Do not use it behind a proxy, where all connections have the same
 * address.
 */
export function limitConnections(server: Server, limits: { perIp: number; total: number }): void {
  const connections = createConnectionCounter(limits)
  server.on('connection', (socket) => {
    const ip = rateLimitKeyOf(socket.remoteAddress ?? '')
    if (connections.reachedLimit(ip)) socket.destroy()
    else connections.add(ip, socket)
  })
}
