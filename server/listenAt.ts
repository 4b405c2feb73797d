import type { Server } from 'node:http'
import { CannotStart, hasErrorCode } from './cannotStart'

/**
 * Resolves once the server listens on the port. `setting` is the environment variable for the port, which the error
 * message names.
 */
export function listenAt(server: Server, port: number, setting: string): Promise<void> {
  const words = `Port ${port} is in use by another program. Stop that one first, or set ${setting} to a free port.`
  return new Promise((resolve, reject) => {
    server.once('error', (cause) => reject(hasErrorCode(cause, 'EADDRINUSE') ? new CannotStart(words) : cause))
    server.listen(port, resolve)
  })
}
