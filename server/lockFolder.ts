import { createHash } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { connect, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { hasErrorCode, StartupError } from './startupError'

/**
 * Locks a data folder, because two servers would corrupt it. The lock is an open socket instead of a file, so it is
 * released even if the process is killed.
 */
export async function lockFolder(folder: string): Promise<() => Promise<void>> {
  const name = `velmora304-${createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16)}`
  const path = socketPath(name)
  const claim = createServer((socket) => socket.destroy())
  const listen = () => new Promise<void>((done, fail) => claim.once('error', fail).listen(path, done))
  try {
    await listen().catch(async (cause: unknown) => {
      const isLeftOver =
        !['linux', 'win32'].includes(process.platform) &&
        hasErrorCode(cause, 'EADDRINUSE') &&
        !(await isSocketAlive(path))
      if (!isLeftOver) throw cause
      await rm(path, { force: true })
      await listen()
    })
  } catch (cause) {
    if (!hasErrorCode(cause, 'EADDRINUSE')) throw cause
    throw new StartupError(`The data folder ${resolve(folder)} is in use by another server. Stop that one first.`)
  }
  claim.unref()
  return () => new Promise((done) => claim.close(() => done()))
}

/**
 * On Linux and Windows, the name disappears with the process. On other systems it is a file, which a killed server
 * leaves behind.
 */
function socketPath(name: string): string {
  if (process.platform === 'linux') return `\0${name}`
  return process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
}

const isSocketAlive = (path: string) =>
  new Promise<boolean>((result) => {
    const probe = connect(path, () => {
      probe.destroy()
      result(true)
    }).on('error', () => result(false))
  })
