import { createHash } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { connect, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { CannotStart, hasErrorCode } from './cannotStart'

/**
 * Keeps a second server away from a data folder, which two would destroy. The claim is an open socket and not a file,
 * so it ends with its process, however that ends.
 */
export async function claimFolder(folder: string): Promise<() => Promise<void>> {
  const name = `velmora304-${createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16)}`
  const path = socketPath(name)
  const claim = createServer((socket) => socket.destroy())
  const listen = () => new Promise<void>((done, fail) => claim.once('error', fail).listen(path, done))
  try {
    await listen().catch(async (cause: unknown) => {
      const isLeftOver =
        !['linux', 'win32'].includes(process.platform) && hasErrorCode(cause, 'EADDRINUSE') && !(await answers(path))
      if (!isLeftOver) throw cause
      await rm(path, { force: true })
      await listen()
    })
  } catch (cause) {
    if (!hasErrorCode(cause, 'EADDRINUSE')) throw cause
    throw new CannotStart(`The data folder ${resolve(folder)} is in use by another server. Stop that one first.`)
  }
  claim.unref()
  return () => new Promise((done) => claim.close(() => done()))
}

/** Linux and Windows forget the name with its process; elsewhere it is a file that a killed server leaves behind. */
function socketPath(name: string): string {
  if (process.platform === 'linux') return `\0${name}`
  return process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
}

const answers = (path: string) =>
  new Promise<boolean>((answer) => {
    const probe = connect(path, () => {
      probe.destroy()
      answer(true)
    }).on('error', () => answer(false))
  })
