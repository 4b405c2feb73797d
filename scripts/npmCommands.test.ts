import { spawn, spawnSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { lockDataFolder } from '../server/dataFolder'

it.each([
  ['12.22.12', false],
  ['18.20.8', false],
  ['20.18.3', false],
  ['20.19.0', true],
  ['21.7.3', false],
  ['22.11.0', false],
  ['22.12.0', true],
  ['24.0.0', true],
])('Node %s is accepted: %s', (version, isAccepted) => {
  const script = `Object.defineProperty(process.versions, 'node', { value: '${version}' }); require('./scripts/checkNode.cjs')`
  const { status, stderr } = spawnSync(process.execPath, ['-e', script], { encoding: 'utf8' })
  expect(status).toBe(isAccepted ? 0 : 1)
  expect(stderr).toMatch(isAccepted ? /^$/ : `but this is Node ${version}.`)
})

it('every npm command checks the version of Node first', () => {
  const commands: Record<string, string> = JSON.parse(readFileSync('package.json', 'utf8')).scripts
  for (const command of Object.values(commands)) expect(command).toMatch(/^node scripts\/checkNode\.cjs && /)
})

it('a command that is stopped ends with its present step', async () => {
  const script = `import { runProgram } from './scripts/runProgram.mjs'
    const wait = "process.on('SIGINT', () => process.exit()); console.log('begins'); setTimeout(() => {}, 60_000)"
    for (let step = 0; step < 2; step += 1) await runProgram(process.execPath, ['-e', wait])`
  const command = spawn(process.execPath, ['--input-type=module', '-e', script], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  let output = ''
  command.stdout.on('data', (text) => {
    output += text
    command.kill('SIGINT')
  })
  expect(await new Promise((resolve) => command.once('close', resolve))).toBe(130)
  expect(output).toBe('begins\n')
})

it('npm start names what prevents the game from starting, before it changes the files of the running game', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-build-'))
  const page = join(folder, 'index.html')
  writeFileSync(page, 'the running game')
  const unlockFolder = await lockDataFolder(folder)
  const otherServer = createServer().listen(0)
  onTestFinished(async () => {
    otherServer.close()
    unlockFolder()
    rmSync(folder, { recursive: true })
  })
  const address = otherServer.address()
  const usedPort = String(typeof address === 'object' && address?.port)
  const build = (settings: Record<string, string>) => {
    const env = {
      ...process.env,
      DIST_DIR: folder,
      DATA_DIR: join(folder, 'other'),
      PORT: '0',
      GAME_PORT: '0',
      ...settings,
    }
    return spawnSync(process.execPath, ['--import', 'tsx', 'scripts/buildGame.ts'], { env, encoding: 'utf8' }).stderr
  }
  expect(build({ DATA_DIR: folder })).toMatch(/^The data folder .* is in use .*\n$/)
  expect(build({ PORT: usedPort })).toMatch(/^Port \d+ is in use .* PORT .*\n$/)
  expect(build({ GAME_PORT: usedPort })).toMatch(/^Port \d+ is in use .* GAME_PORT .*\n$/)
  expect(readFileSync(page, 'utf8')).toBe('the running game')
})
