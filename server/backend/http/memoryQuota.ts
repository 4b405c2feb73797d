import type { Socket } from 'node:net'

type Sender = { bytes: number; connections: Set<Connection> }
type Connection = { socket: Socket; sender: Sender; bytes: number }

/**
 * Limits the memory that is used for slow clients. Above the limit per IP address or the total limit, the connection
 * that uses the most memory is closed.
 */
export function createMemoryQuota(limits: { perIp: number; total: number }) {
  const senders = new Map<string, Sender>()
  const connections = new WeakMap<Socket, Connection>()
  let total = 0

  function addBytes(connection: Connection, bytes: number) {
    connection.bytes += bytes
    connection.sender.bytes += bytes
    total += bytes
  }

  function addConnection(socket: Socket, ip: string): Connection {
    const sender = senders.get(ip) ?? { bytes: 0, connections: new Set() }
    const connection = { socket, sender, bytes: 0 }
    senders.set(ip, sender)
    sender.connections.add(connection)
    connections.set(socket, connection)
    socket.once('close', () => {
      addBytes(connection, -connection.bytes)
      sender.connections.delete(connection)
      if (sender.connections.size === 0) senders.delete(ip)
    })
    return connection
  }

  function closeLargest(sender: Sender) {
    const connection = largest(sender.connections)
    addBytes(connection, -connection.bytes)
    connection.socket.destroy()
  }

  /** Adds to the number of bytes in memory for a connection. A negative number releases them. */
  return (socket: Socket, ip: string, bytes: number) => {
    if (socket.destroyed) return
    const connection = connections.get(socket) ?? addConnection(socket, ip)
    addBytes(connection, bytes)
    if (connection.sender.bytes > limits.perIp) closeLargest(connection.sender)
    if (total > limits.total) closeLargest(largest(senders.values()))
  }
}

const largest = <Holder extends { bytes: number }>(holders: Iterable<Holder>) =>
  [...holders].reduce((most, holder) => (holder.bytes > most.bytes ? holder : most))
