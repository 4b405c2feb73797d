import type { Server } from 'node:http'
import { networkOf } from './networkOf'

/**
 * A line that says nothing costs the system a file all the same: one sender with thousands of them would leave none for
 * everybody else. Not for a server behind a proxy, where all lines come from one address.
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
