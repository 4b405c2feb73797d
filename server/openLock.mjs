// Locks that only one process can have. Plain JavaScript, because `npm start` needs them before it has installed packages.
import { createHash } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { connect, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'

/** Opens the lock of a folder. Fails with EADDRINUSE if another process has it. */
export function openFolderLock(folder) {
  const name = `velmora304-${createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16)}`
  return openLock(socketPath(name), !['linux', 'win32'].includes(process.platform))
}

/** Opens a socket that only one process can open. If the socket is a file, a killed process leaves it behind. */
export async function openLock(path, isFile) {
  const lock = createServer((socket) => socket.destroy())
  const listen = () => new Promise((resolve, reject) => lock.once('error', reject).listen(path, resolve))
  await listen().catch(async (cause) => {
    const isLeftOver = isFile && cause.code === 'EADDRINUSE' && !(await isSocketAlive(path))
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
function socketPath(name) {
  if (process.platform === 'linux') return `\0${name}`
  return process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
}

const isSocketAlive = (path) =>
  new Promise((result) => {
    const connection = connect(path, () => {
      connection.destroy()
      result(true)
    }).on('error', () => result(false))
  })
