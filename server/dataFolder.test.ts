/*
 * Checks with real processes, sockets and temporary folders that one server at a time holds a data
 * folder, and that only the server's own files are closed or deleted. The locking tests let a
 * first holder get ready before they expect the next one to be refused. The last test calls the
 * functions directly and compares access rights and file names. Script paths are relative, so the
 * tests need the project's root as their working directory.
 */
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { chmod, mkdir, mkdtemp, readdir, rm, stat, symlink, writeFile } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { closeToOtherUsers, deleteData, lockDataFolder } from './dataFolder'

async function createFolder(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-data-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  return folder
}

/** Starts a server, and returns its first output. */
async function startServer(script: string, dataDir: string, ...args: string[]) {
  const env = { ...process.env, DATA_DIR: dataDir, PORT: '0', GAME_PORT: '0', VITE_BACKEND_URL: '' }
  const server = spawn(process.execPath, [...process.execArgv, '--import', 'tsx', script, ...args], { env })
  onTestFinished(() => void server.kill('SIGKILL'))
  // Whichever stream writes first counts, so a start message and a refusal are both caught.
  const output = await Promise.race([server.stdout, server.stderr].map((stream) => once(stream, 'data')))
  return String(output)
}

/**
 * SIGKILL gives the process no chance to release anything itself. Waiting for its end keeps the
 * next round from meeting a holder that is still alive.
 */
async function kill(server: ChildProcess) {
  server.kill('SIGKILL')
  await once(server, 'close')
}

it('a second server is refused before it changes anything, also if it knows the folder by another path', async () => {
  const folder = await createFolder()
  const path = join(folder, 'data')
  const link = join(folder, 'link')
  await mkdir(join(path, 'tables'), { recursive: true })
  await symlink(path, link)
  const first = await startServer('server/gameOnly.ts', path)
  expect(first).toContain('The game server listens')
  await writeFile(join(path, 'tables/ABCD.table'), '')
  const filesBefore = await readdir(path, { recursive: true })

  const second = await startServer('server/main.ts', link, '--fresh')
  // The dot matches no line break and `$` only the very end, so a stack trace after the message
  // would fail here.
  expect(second).toMatch(/^The data folder .* is in use by another server.*\n$/)
  expect(await readdir(path, { recursive: true })).toEqual(filesBefore)
})

it('a running server of an earlier version keeps its folder until it ends', async () => {
  const folder = await createFolder()
  const earlierServer = createServer().listen(join(folder, 'tables.lock'))
  await once(earlierServer, 'listening')
  // Nobody holds the lock itself here, so the refusal comes from the connection to the socket.
  await expect(lockDataFolder(folder)).rejects.toThrow('is in use by another server')
  earlierServer.close()
  ;(await lockDataFolder(folder))()
})

it.each([
  ['where the disk has locks', process.env, process.env],
  ['where the program for them is missing', { PATH: '' }, { PATH: '' }],
  ['where only some processes find the program', { PATH: '' }, process.env],
  ['where the system prints a warning for every program', { ...process.env, LD_PRELOAD: '/missing.so' }, process.env],
])('%s, only one of many processes gets the lock, and another one after it was killed', async (_, env, otherEnv) => {
  // Sockets have a limit for the length of their path.
  const folder = join(await createFolder(), 'long'.repeat(40))
  // The name has 4 × 40 = 160 characters, more than the 108 bytes that Linux allows for a socket's
  // path.
  await mkdir(folder)
  // With `-e`, the first extra argument is argv[1]. The timer keeps the process alive, and with it
  // the lock, until the test kills it.
  const script = `import { lockFile } from './server/lockFile.mjs'
    console.log(Boolean(await lockFile(process.argv[1])))
    setTimeout(() => {}, 60_000)`
  // The second round uses the same path, so it fails if a killed holder still blocks the lock.
  for (let round = 0; round < 2; round += 1) {
    // Processes 0, 2 and 4 get the first environment, 1, 3 and 5 the other.
    const processes = Array.from({ length: 6 }, (_, n) =>
      spawn(process.execPath, ['--input-type=module', '-e', script, join(folder, 'lock')], {
        env: n % 2 === 0 ? env : otherEnv,
      }),
    )
    // All six answer before any is killed. Otherwise a second one could get the lock rightfully.
    const answers = await Promise.all(processes.map(async ({ stdout }) => String(await once(stdout, 'data')).trim()))
    await Promise.all(processes.map(kill))
    expect(answers.sort()).toEqual(['false', 'false', 'false', 'false', 'false', 'true'])
  }
})

it('closes and deletes only the files of the server', async () => {
  const folder = await createFolder()
  for (const name of ['database', 'files', 'tables', 'music']) await mkdir(join(folder, name), { mode: 0o755 })
  for (const name of ['keys.json', 'notes.txt', 'tables/ABCD.table', 'tables/plan.txt'])
    await writeFile(join(folder, name), '')
  // mkdtemp creates the folder with 700, so without this step the check for an unchanged 755 would
  // prove nothing.
  await chmod(folder, 0o755)
  await closeToOtherUsers(folder)
  const rights = async (name: string) => ((await stat(join(folder, name))).mode & 0o777).toString(8)
  expect(await Promise.all(['database', 'files', 'tables', 'keys.json'].map(rights))).toEqual([
    '700',
    '700',
    '700',
    '600',
  ])
  // 644 is what a new file gets with the usual umask: 666 without the bits of 022.
  expect(await Promise.all(['.', 'music', 'notes.txt'].map(rights))).toEqual(['755', '755', '644'])

  await deleteData(folder)
  expect((await readdir(folder, { recursive: true })).sort()).toEqual([
    'database',
    'database.unfinished',
    'files',
    'music',
    'notes.txt',
    'tables',
    'tables/plan.txt',
  ])
})
