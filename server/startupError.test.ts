import { spawn } from 'node:child_process'
import { accessSync } from 'node:fs'
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { lockDataFolder } from './dataFolder'
import { createGameServer } from './game/gameServer'
import { ensureUsable, exitWithReason } from './startupError'

// Only this function. With `spy: true`, files could no longer be read in the tests that run after this one in the same
// process.
vi.mock('node:fs', async (importOriginal) => {
  const fs = await importOriginal<typeof import('node:fs')>()
  return { ...fs, accessSync: vi.fn(fs.accessSync) }
})

it('names in one sentence what prevents the server from starting', async () => {
  const [used, free] = await Promise.all([1, 2].map(() => mkdtemp(join(tmpdir(), 'velmora-start-'))))
  const unlockFolder = await lockDataFolder(used)
  const runningServer = await createGameServer({ port: 0 })
  const start = async (folder: string, port: number) => {
    const env = { ...process.env, DATA_DIR: folder, GAME_PORT: String(port), VITE_BACKEND_URL: '' }
    const server = spawn(process.execPath, [...process.execArgv, '--import', 'tsx', 'server/gameOnly.ts'], { env })
    let output = ''
    for (const stream of [server.stdout, server.stderr])
      stream.on('data', (text) => {
        output += text
      })
    const code = await new Promise((resolve) => server.once('close', resolve))
    return { code, printed: output }
  }
  const [samePort, sameFolder] = await Promise.all([start(free, runningServer.port), start(used, 0)])
  expect(samePort).toEqual({ code: 1, printed: expect.stringMatching(/^Port \d+ is in use .*GAME_PORT.*\n$/) })
  expect(sameFolder).toEqual({ code: 1, printed: expect.stringMatching(/^The data folder .* is in use .*\n$/) })
  await runningServer.close()
  unlockFolder()
  for (const folder of [used, free]) await rm(folder, { recursive: true })
})

it.each([
  ['EACCES', "EACCES: permission denied, open '.data/keys.json'", /another user.* `sudo chown/],
  ['XX001', 'invalid page in block 0 of relation "base/5/16398"', /damaged.* Restore a backup/],
  ['58P01', 'could not open file "base/5/16385": No such file or directory', /damaged.* Restore a backup/],
])('explains the error %s in one sentence', (code, message, sentence) => {
  const exit = vi.spyOn(process, 'exit').mockImplementation(() => undefined as never)
  const print = vi.spyOn(console, 'error').mockReturnValue()
  exitWithReason(Object.assign(new Error(message), { code }))
  expect(print.mock.calls).toEqual([[expect.stringMatching(sentence)]])
  expect(exit).toHaveBeenCalledWith(1)
  vi.restoreAllMocks()
})

it('a read-only file prevents changes in its folder, but not a build, which replaces it', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-read-only-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  await mkdir(join(folder, '.git'))
  await writeFile(join(folder, '.git/object'), '')
  // The error is simulated, because root may change every file.
  vi.mocked(accessSync).mockImplementation((path) => {
    if (path === join(folder, '.git/object')) throw new Error('EACCES: permission denied')
  })
  onTestFinished(() => void vi.mocked(accessSync).mockRestore())
  expect(() => ensureUsable(folder, 'replace files')).not.toThrow()
  expect(() => ensureUsable(folder, 'change files')).toThrow(/^The server cannot use .* belongs to another user/)
})
