// Runs the benchmarks: `npm run bench` for all of them, `npm run bench pages` for a single one.
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { findBrowser } from './findBrowser.mjs'
import { freePort } from './freePort'

/**
 * Takes the base URL of the running site and resolves to finished lines of text, which the loop at
 * the end prints.
 */
type Bench = (url: string) => Promise<string[]>

/**
 * Each module is imported only when its turn comes, so a single benchmark does not load the
 * others, and `process.env` is already filled by then.
 */
const BENCHES: Record<string, () => Promise<Bench>> = {
  pages: () => import('./bench/pages').then((module) => module.benchPages),
  rest: () => import('./bench/idlePages').then((module) => module.benchIdlePages),
  cards: () => import('./bench/cards').then((module) => module.benchCards),
  tournaments: () => import('./bench/tournaments').then((module) => module.benchTournaments),
  table: () => import('./bench/table').then((module) => module.benchTable),
  backend: () => import('./bench/backend').then((module) => module.benchBackend),
  gameServer: () => import('./bench/gameServer').then((module) => module.benchGameServer),
  players: () => import('./bench/players').then((module) => module.benchPlayers),
}

const requestedNames = process.argv.slice(2)
// No names at all pass this check and mean every benchmark. `Object.hasOwn` also rejects inherited
// names such as `toString`. The check comes before the temporary folder is made, so a wrong name
// leaves nothing behind.
if (!requestedNames.every((name) => Object.hasOwn(BENCHES, name))) {
  console.error(`usage: npm run bench [${Object.keys(BENCHES).join(' | ')}]`)
  process.exit(2)
}
const folder = mkdtempSync(join(tmpdir(), 'velmora-bench-'))
const port = await freePort()
const environment = {
  ...process.env,
  CHROMIUM: (await findBrowser()) ?? '',
  VITE_LOCAL_BACKEND: '1',
  VITE_FAST_MATCHES: '1',
  PORT: String(port),
  GAME_PORT: String(await freePort()),
  DIST_DIR: join(folder, 'dist'),
  DATA_DIR: join(folder, 'data'),
}
// The build and the benchmarks run in this process and read `process.env`, so this has to happen
// before `startServer`.
Object.assign(process.env, environment)

async function startServer() {
  await build({ logLevel: 'warn', configLoader: 'native', build: { outDir: environment.DIST_DIR } })
  const started = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    env: environment,
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  // The first output of the server counts as the sign that it is ready.
  await new Promise((resolve) => started.stdout.once('data', resolve))
  return started
}

/** The benchmark `players` measures only the bots, which need no server. */
const needsServer = requestedNames.length === 0 || requestedNames.some((name) => name !== 'players')
/**
 * `players` alone starts no server, while `players cards` does.
 */
const server = needsServer ? await startServer() : null
try {
  for (const [name, load] of Object.entries(BENCHES)) {
    if (requestedNames.length && !requestedNames.includes(name)) continue
    console.log(`\n== ${name}`)
    // One benchmark ends before the next begins, so they do not compete for the processor.
    for (const line of await (await load())(`http://localhost:${port}`)) console.log(line)
  }
} finally {
  // The server is stopped and the folder removed even when a benchmark throws.
  server?.kill()
  rmSync(folder, { recursive: true, force: true })
}
