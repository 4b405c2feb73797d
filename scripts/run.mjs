// Runs the commands of package.json. Node is the only requirement: missing packages are installed first.
import { spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { constants, tmpdir } from 'node:os'
import { join } from 'node:path'
import { findBrowser, findProgram } from './findBrowser.mjs'

const [command, ...rest] = process.argv.slice(2)

const children = new Set()

function stop(signal) {
  for (const child of children) child.kill(signal)
  if (children.size === 0) process.exit(128 + constants.signals[signal])
}
// A terminal sends Ctrl+C to the children as well; a supervisor signals this process alone.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(signal))

// npm runs this script in a shell that passes no signal on: when npm is stopped, only the parent process changes.
const shell = process.ppid
if (process.env.npm_lifecycle_event) {
  setInterval(() => {
    if (process.ppid !== shell) stop('SIGTERM')
  }, 500).unref()
}

/** Runs a program to its end and returns its exit code. */
function start(program, args, { env = {}, ...options } = {}) {
  return new Promise((done, failed) => {
    const child = spawn(program, args, { stdio: 'inherit', env: { ...process.env, ...env }, ...options })
    children.add(child)
    child.on('error', failed)
    child.on('close', (code, signal) => {
      children.delete(child)
      done(code ?? 128 + (constants.signals[signal] ?? 0))
    })
  })
}

async function run(program, args, options) {
  const code = await start(program, args, options)
  if (code !== 0) process.exit(code)
}

const node = (args, env) => run(process.execPath, args, { env })
const startTool = (path, args = [], env = {}) => start(process.execPath, [`node_modules/${path}`, ...args], { env })
const tool = (path, args = [], env = {}) => node([`node_modules/${path}`, ...args], env)

/** Tests and benches need the development packages; `npm ci` leaves them out where NODE_ENV is "production". */
const needsDevPackages = ['test', 'bench'].includes(command)

/** What npm has installed stands in a file of its own, so that packages added by hand count as well. */
function lacksPackages() {
  const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = existsSync('node_modules/.package-lock.json') ? packagesIn('node_modules/.package-lock.json') : {}
  return Object.entries(packagesIn('package-lock.json')).some(
    ([path, { version, optional, dev }]) =>
      path && !optional && (!dev || needsDevPackages) && installed[path]?.version !== version,
  )
}

async function installPackages() {
  if (!lacksPackages()) return
  console.log('Installing packages…')
  const args = ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error']
  // npm names its own script, which Node runs on every system; on Windows "npm" is no program.
  const { npm_execpath: npm } = process.env
  if (npm?.endsWith('.js')) await node([npm, ...args])
  else await run('npm', args, { shell: process.platform === 'win32' })
}

/**
 * Finds a Chromium, or installs one: the test runner's own, which needs no rights on the machine, else the system's
 * package. `further` are packages of the system that are only installed where that is possible.
 */
async function provideBrowser(...further) {
  const mayInstall = process.getuid?.() === 0 && findProgram('apt-get') !== undefined
  let found = await findBrowser()
  if (!found) {
    console.log('Installing Chromium for the browser tests…')
    const quick = { PLAYWRIGHT_DOWNLOAD_CONNECTION_TIMEOUT: '10000' }
    // Where the system's package can be had, it also brings the libraries that the browser needs.
    if (!mayInstall) await startTool('@playwright/test/cli.js', ['install', 'chromium'], quick).catch(() => {})
  }
  const missing = process.env.CHROMIUM ? [] : further.filter((name) => !findProgram(name))
  if (mayInstall && (!found || missing.length > 0)) {
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] }
    await start('apt-get', ['update'], quiet)
    const packages = found ? missing : ['chromium', ...missing]
    // One by one: apt installs nothing when it does not know one of the names.
    for (const name of packages) await start('apt-get', ['install', '-y', '--no-install-recommends', name], quiet)
  }
  found ??= await findBrowser()
  return found
}

const NO_BROWSER =
  'No Chromium was found or could be installed. Install Chrome or Chromium, or set CHROMIUM to the path of one.'

/** The whole test run: everything but the journeys side by side, then the journeys. One run reports all that fails. */
async function testAll() {
  const browser = await provideBrowser('chromium-headless-shell')
  const folder = mkdtempSync(join(tmpdir(), 'velmora-e2e-'))
  const pages = { VITE_LOCAL_BACKEND: '1', VITE_FAST_MATCHES: '1', DIST_DIR: join(folder, 'dist') }
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }))
  const codes = await Promise.all([
    startTool('@biomejs/biome/bin/biome', ['check', '--error-on-warnings']),
    startTool('typescript/bin/tsc', ['--noEmit']),
    startTool('vitest/vitest.mjs', ['run']),
    // The browser journeys find this build there.
    startTool('vite/bin/vite.js', ['build', '--logLevel', 'warn'], pages),
  ])
  const failure = codes.find((code) => code !== 0)
  if (failure) process.exit(failure)
  if (!browser) {
    console.error(`Lint, types and unit tests passed. The browser journeys did not run. ${NO_BROWSER}`)
    process.exit(1)
  }
  await tool('@playwright/test/cli.js', ['test'], { CHROMIUM: browser, E2E_FOLDER: folder })
}

/** `npm test -- e2e/match` runs one journey, `npm test -- src/table/records` some unit tests. */
async function testSome(files) {
  const journeys = files.filter((file) => /^e2e\b|\.e2e\.ts$/.test(file))
  const units = files.filter((file) => !journeys.includes(file))
  if (units.length > 0) await tool('vitest/vitest.mjs', ['run', '--passWithNoTests=false', ...units])
  if (journeys.length === 0) return
  const browser = await provideBrowser()
  if (!browser) throw new Error(NO_BROWSER)
  await tool('@playwright/test/cli.js', ['test', ...journeys], { CHROMIUM: browser })
}

if (existsSync('.env.local')) process.loadEnvFile('.env.local')

// Without the settings of a hosted backend the build talks to the local one, behind the page's own address.
const localBuild = process.env.VITE_BACKEND_URL ? {} : { VITE_LOCAL_BACKEND: '1' }

await installPackages()
if (command === 'start') {
  // The first start sets up the database while the page is being built.
  const prepared = start(process.execPath, ['--import', 'tsx', 'server/backend/prepareDatabase.ts'])
  await tool('vite/bin/vite.js', ['build', '--logLevel', 'warn'], localBuild)
  await prepared
  await node(['--max-semi-space-size=64', '--import', 'tsx', 'server/main.ts', ...rest])
} else if (command === 'dev') {
  await node(['--max-semi-space-size=64', '--import', 'tsx', 'server/main.ts', '--dev', ...rest], localBuild)
} else if (command === 'test') {
  await (rest.length > 0 ? testSome(rest) : testAll())
} else if (command === 'bench') {
  const browser = await provideBrowser()
  if (!browser) throw new Error(NO_BROWSER)
  await node(['--import', 'tsx', 'scripts/bench.ts', ...rest], { CHROMIUM: browser })
} else if (command === 'tester') {
  await node(['--import', 'tsx', 'scripts/addTester.ts', ...rest])
} else if (command === 'schema') {
  await node(['--import', 'tsx', 'server/backend/schemaFile/writeSchema.ts'])
} else {
  console.error('usage: node scripts/run.mjs start | dev | test | bench | tester | schema')
  process.exit(2)
}
