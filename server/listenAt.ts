import type { Server } from 'node:http'
import { CannotStart, hasErrorCode } from './cannotStart'

/** Settles once the server hears there. `setting` names what moves the port. */
export function listenAt(server: Server, port: number, setting: string): Promise<void> {
  const words = `Port ${port} is in use by another program. Stop that one first, or set ${setting} to a free port.`
  return new Promise((resolve, reject) => {
    server.once('error', (cause) => reject(hasErrorCode(cause, 'EADDRINUSE') ? new CannotStart(words) : cause))
    server.listen(port, resolve)
  })
}
