import { createHash } from 'node:crypto'
import { mkdir, rm } from 'node:fs/promises'
import { connect, createServer, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { dirname, join, resolve } from 'node:path'
import { hasErrorCode, StartupError } from './startupError'

/** The system limits the length of a socket's path. */
const MAX_LOCK_PATH_BYTES = 100

/**
 * Locks a data folder, because two servers would corrupt it. The lock is an open socket, which is released even if the
 * process is killed. Containers that share a folder do not see each other's sockets, so they need a `lockFile` in the
 * shared folder as well.
 */
export async function lockFolder(folder: string, lockFile?: string): Promise<() => Promise<void>> {
  const name = `velmora304-${createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16)}`
  const locks: Server[] = []
  try {
    locks.push(await openLock(socketPath(name), !['linux', 'win32'].includes(process.platform)))
    if (lockFile && process.platform === 'linux' && Buffer.byteLength(lockFile) <= MAX_LOCK_PATH_BYTES) {
      await mkdir(dirname(lockFile), { recursive: true, mode: 0o700 }).catch(() => {})
      const lock = await openLock(lockFile, true).catch(ignoreMissingSupport)
      if (lock) locks.push(lock)
    }
  } catch (cause) {
    for (const lock of locks) lock.close()
    if (!hasErrorCode(cause, 'EADDRINUSE')) throw cause
    throw new StartupError(
      `The data folder ${resolve(folder)} is in use by another server. Stop that one first, or set DATA_DIR to another ` +
        'folder, and PORT and GAME_PORT to free ports.',
    )
  }
  return async () => {
    await Promise.all(locks.map((lock) => new Promise((resolve) => lock.close(resolve))))
  }
}

/**
 * Ignores that the lock cannot be created, for example because the disk is full or does not support sockets. The server
 * then starts without this lock.
 */
function ignoreMissingSupport(cause: unknown): undefined {
  if (hasErrorCode(cause, 'EADDRINUSE')) throw cause
}

/** Opens a socket that only one process can open. If the socket is a file, a killed process leaves it behind. */
async function openLock(path: string, isFile: boolean): Promise<Server> {
  const lock = createServer((socket) => socket.destroy())
  const listen = () => new Promise<void>((resolve, reject) => lock.once('error', reject).listen(path, resolve))
  await listen().catch(async (cause: unknown) => {
    const isLeftOver = isFile && hasErrorCode(cause, 'EADDRINUSE') && !(await isSocketAlive(path))
    if (!isLeftOver) throw cause
    await rm(path, { force: true })
    await listen()
  })
  return lock.unref()
}

/**
 * Returns the path of the lock's socket. On Linux and Windows, the socket disappears with the process. On other systems
 * it is a file, which a killed server leaves behind.
 */
function socketPath(name: string): string {
  if (process.platform === 'linux') return `\0${name}`
  return process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
}

const isSocketAlive = (path: string) =>
  new Promise<boolean>((result) => {
    const connection = connect(path, () => {
      connection.destroy()
      result(true)
    }).on('error', () => result(false))
  })
