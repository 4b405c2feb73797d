import type { Server } from 'node:net'
import { hasErrorCode, StartupError } from './startupError'

/**
 * Resolves once the server listens on the port. `setting` is the environment variable for the port, which the error
 * messages name.
 */
export function listenAt(server: Server, port: number, setting: string): Promise<void> {
  const messages = {
    EADDRINUSE: `Port ${port} is in use by another program. Stop that one first, or set ${setting} to a free port.`,
    EACCES: `Only root may use port ${port}. Set ${setting} to a port from 1024.`,
    ERR_SOCKET_BAD_PORT: `${setting} has to be a number below 65536.`,
  }
  return new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, resolve)
  }).catch((cause: unknown) => {
    const reason = Object.entries(messages).find(([code]) => hasErrorCode(cause, code))
    throw reason ? new StartupError(reason[1]) : cause
  })
}
