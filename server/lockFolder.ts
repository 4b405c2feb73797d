import { mkdir } from 'node:fs/promises'
import type { Server } from 'node:net'
import { dirname, resolve } from 'node:path'
import { openFolderLock, openLock } from './openLock.mjs'
import { hasErrorCode, StartupError } from './startupError'

/** The system limits the length of a socket's path. */
const MAX_LOCK_PATH_BYTES = 100

/**
 * Locks a data folder, because two servers would corrupt it. The lock is an open socket, which is released even if the
 * process is killed. Containers that share a folder do not see each other's sockets, so they need a `lockFile` in the
 * shared folder as well.
 */
export async function lockFolder(folder: string, lockFile?: string): Promise<() => Promise<void>> {
  const locks: Server[] = []
  try {
    locks.push(await openFolderLock(folder))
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
