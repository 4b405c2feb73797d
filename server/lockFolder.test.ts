/*
 * Takes and releases the lock of one temporary folder through two paths, its real one and a
 * symbolic link. The lock derived from the folder's name differs between them, so the socket file
 * inside the folder must produce the conflict.
 */
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { mkdtemp, rm, symlink } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { lockFolder } from './lockFolder'

it.runIf(process.platform === 'linux')(
  'locks a folder that another server knows by another path, until the server ends or is killed',
  async () => {
    const folder = await mkdtemp(join(tmpdir(), 'lock-'))
    const link = `${folder}-link`
    await symlink(folder, link)
    const lock = (path: string) => lockFolder(join(path, 'tables'), join(path, 'tables.lock'))
    const release = await lock(folder)
    await expect(lock(link)).rejects.toThrow('in use by another server')
    await release()

    // SIGKILL leaves no time for cleanup, so the socket file stays behind with nobody listening.
    const script = `require('net').createServer().listen(process.argv[1], () => process.kill(process.pid, 'SIGKILL'))`
    spawnSync(process.execPath, ['-e', script, join(folder, 'tables.lock')])
    expect(existsSync(join(folder, 'tables.lock'))).toBe(true)
    // Succeeds because a refused connection marks the file as left over.
    const releaseAgain = await lock(link)
    await releaseAgain()
    for (const path of [link, folder]) await rm(path, { recursive: true })
  },
)
