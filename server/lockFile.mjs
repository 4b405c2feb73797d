// Plain JavaScript, because `npm start` needs it before it has installed packages.
import { spawnSync } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { closeSync, constants, fstatSync, openSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'

const { O_RDWR, O_CREAT, O_EXCL, O_NONBLOCK } = constants
/** These systems can lock a file while they open it. Node has no names for the flags. */
const LOCK_FLAGS = { darwin: 0x20 | O_NONBLOCK, freebsd: 0x20 | O_NONBLOCK, win32: 0x10000000 }[process.platform]

/**
 * Locks a file, which is created if necessary. Returns a function that unlocks it, or undefined if another process has
 * the lock, which may also run in another container. The operating system unlocks the file when its process ends or is
 * killed. The file then stays, because deleting it would allow two locks at the same time.
 */
export async function lockFile(path) {
  return LOCK_FLAGS ? openLocked(path) : lockWithProgram(path)
}

function openLocked(path) {
  try {
    const file = openSync(path, O_RDWR | O_CREAT | LOCK_FLAGS, 0o600)
    return () => closeSync(file)
  } catch (cause) {
    if (['EAGAIN', 'EBUSY'].includes(cause.code)) return undefined
    throw cause
  }
}

/**
 * On Linux, Node cannot lock a file, but another program can do so for a file that this process has opened. This process
 * also opens a socket, because the program may be missing, and some disks do not support locks.
 */
async function lockWithProgram(path) {
  const file = openSync(path, O_RDWR | O_CREAT, 0o600)
  const { dev, ino } = fstatSync(file, { bigint: true })
  const status = runLockProgram(file)
  const isLocked = status === 1 && canLockNewFile(path)
  const closeSocket = isLocked
    ? undefined
    : await openSocket(`\0velmora304-${dev}-${ino}`).catch((cause) => {
        // Some systems allow no sockets of this kind.
        if (status === 0) return () => {}
        throw cause
      })
  if (!closeSocket) return closeSync(file)
  return () => {
    closeSocket()
    closeSync(file)
  }
}

/** Returns 0 if the file is now locked, and undefined without the program. */
function runLockProgram(file) {
  const { status, error } = spawnSync('flock', ['-n', '3'], { stdio: ['ignore', 'ignore', 'ignore', file] })
  if (['ENOENT', 'EACCES'].includes(error?.code)) return undefined
  // For example, the machine has too little memory for another program.
  if (status === null) throw error ?? new Error('The program that locks the data folder was stopped.')
  return status
}

/**
 * Returns false if the disk does not support locks. Some versions of the program then return the same code as for a locked
 * file, and their error output can contain warnings of the system.
 */
function canLockNewFile(path) {
  const newPath = `${path}.${randomUUID()}`
  const file = openSync(newPath, O_RDWR | O_CREAT | O_EXCL, 0o600)
  rmSync(newPath)
  try {
    return runLockProgram(file) === 0
  } finally {
    closeSync(file)
  }
}

/** Only processes of the same container see this socket. It has no file, and disappears with its process. */
async function openSocket(name) {
  const server = createServer((socket) => socket.destroy()).unref()
  try {
    await new Promise((resolve, reject) => server.once('error', reject).listen(name, resolve))
    return () => void server.close()
  } catch (cause) {
    if (cause.code === 'EADDRINUSE') return undefined
    throw cause
  }
}
