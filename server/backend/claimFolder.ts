import { createHash } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { connect, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'

/**
 * Keeps a second server away from a data folder, which two would destroy. The claim is an open socket and not a file,
 * so it ends with its process, however that ends.
 */
export async function claimFolder(folder: string): Promise<() => Promise<void>> {
  const name = `velmora304-${createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 16)}`
  const isWindows = process.platform === 'win32'
  const path = isWindows ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
  const isTaken = await new Promise<boolean>((answer) => {
    const probe = connect(path, () => {
      probe.destroy()
      answer(true)
    }).on('error', () => answer(false))
  })
  if (isTaken) throw new Error(`The data folder ${resolve(folder)} is in use by another server. Stop that one first.`)
  if (!isWindows) await rm(path, { force: true })

  const claim = createServer((socket) => socket.destroy())
  await new Promise<void>((done, fail) => claim.once('error', fail).listen(path, done))
  claim.unref()
  return () => new Promise((done) => claim.close(() => done()))
}
