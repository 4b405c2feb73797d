import type { Server } from 'node:http'
import { networkOf } from './networkOf'

/**
 * Limits the open connections of each IP address. Even an idle connection needs a file descriptor, so a single client
 * with thousands of them could block all others. Do not use it behind a proxy, where all connections have the same
 * address.
 */
export function limitLines(server: Server, mostPerAddress: number): void {
  const open = new Map<string, number>()
  server.on('connection', (socket) => {
    const address = networkOf(socket.remoteAddress ?? '')
    const before = open.get(address) ?? 0
    if (before >= mostPerAddress) {
      socket.destroy()
      return
    }
    open.set(address, before + 1)
    socket.once('close', () => {
      const left = (open.get(address) ?? 1) - 1
      if (left > 0) open.set(address, left)
      else open.delete(address)
    })
  })
}
