// Plain JavaScript, because `npm start` needs it before it has installed packages.
import { spawnSync } from 'node:child_process'
import { closeSync, constants, fstatSync, openSync } from 'node:fs'
import { createServer } from 'node:net'

const { O_RDWR, O_CREAT, O_NONBLOCK } = constants
/** These systems can lock a file while they open it. Node has no names for the flags. */
const LOCK_FLAGS = { darwin: 0x20 | O_NONBLOCK, freebsd: 0x20 | O_NONBLOCK, win32: 0x10000000 }[process.platform]

/**
 * Locks a file, which is created if necessary. Returns a function that unlocks it, or undefined if another process has
 * the lock, which may also run in another container. The operating system unlocks the file when its process ends or is
 * killed. The file then stays, because deleting it would allow two locks at the same time.
 */
export async function lockFile(path) {
  return LOCK_FLAGS ? openLocked(path) : lockOpenFile(openSync(path, O_RDWR | O_CREAT, 0o600))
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

/** On Linux, Node cannot lock a file, but another program can do so for the file that this process has opened. */
async function lockOpenFile(file) {
  const { status, stderr, error } = spawnSync('flock', ['-n', '3'], { stdio: ['ignore', 'ignore', 'pipe', file] })
  if (status === 0) return () => closeSync(file)
  const isMissing = ['ENOENT', 'EACCES'].includes(error?.code)
  // For example, the machine has too little memory for another program.
  if (status === null && !isMissing) throw error ?? new Error('The program that locks the data folder was stopped.')
  const { dev, ino } = fstatSync(file)
  closeSync(file)
  const isLocked = status === 1 && stderr.length === 0
  return isLocked ? undefined : openSocket(`\0velmora304-${dev}-${ino}`)
}

/**
 * Replaces the lock where the disk does not support locks, or the program is missing. Only processes of the same
 * container see this socket. It has no file, and disappears with its process.
 */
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
