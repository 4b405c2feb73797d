import type { Server } from 'node:http'
import { hasErrorCode, StartupError } from './startupError'

/**
 * Resolves once the server listens on the port. `setting` is the environment variable for the port, which the error
 * message names.
 */
export function listenAt(server: Server, port: number, setting: string): Promise<void> {
  const message = `Port ${port} is in use by another program. Stop that one first, or set ${setting} to a free port.`
  return new Promise((resolve, reject) => {
    server.once('error', (cause) => reject(hasErrorCode(cause, 'EADDRINUSE') ? new StartupError(message) : cause))
    server.listen(port, resolve)
  })
}
