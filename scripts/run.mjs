// Runs the commands of package.json. Node is the only requirement: missing packages are installed first.
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const [command, ...rest] = process.argv.slice(2)

function run(program, args, env = {}) {
  const done = spawnSync(program, args, { stdio: 'inherit', env: { ...process.env, ...env } })
  if (done.error) throw done.error
  if (done.status !== 0) process.exit(done.status ?? 1)
}

/** Runs all tools in parallel and waits for every one of them, so that a single run reports all errors. */
async function runTogether(...tools) {
  const codes = await Promise.all(
    tools.map(
      ([path, args = [], env = {}]) =>
        new Promise((done, failed) => {
          spawn(process.execPath, [`node_modules/${path}`, ...args], {
            stdio: 'inherit',
            env: { ...process.env, ...env },
          })
            .on('error', failed)
            .on('close', (code) => done(code ?? 1))
        }),
    ),
  )
  const failure = codes.find((code) => code !== 0)
  if (failure) process.exit(failure)
}

const node = (args, env) => run(process.execPath, args, env)
const tool = (path, args = [], env = {}) => node([`node_modules/${path}`, ...args], env)

/** Compares with npm's own list of installed packages. The folder names would not show outdated versions. */
function lacksPackages() {
  const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = existsSync('node_modules/.package-lock.json') ? packagesIn('node_modules/.package-lock.json') : {}
  return Object.entries(packagesIn('package-lock.json')).some(
    ([path, { version, optional }]) => path && !optional && installed[path]?.version !== version,
  )
}

function installPackages() {
  if (!lacksPackages()) return
  console.log('Installing packages…')
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
}

function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of ['chromium', 'chromium-browser', 'google-chrome']) {
    const found = spawnSync('which', [name], { encoding: 'utf8' })
    if (found.status === 0) return found.stdout.trim()
  }
}

/** Installs Chromium and the further packages if they are missing. Those further packages are optional. */
function installChromium(...further) {
  const found = findChromium()
  const missing = process.env.CHROMIUM ? [] : further.filter((name) => spawnSync('which', [name]).status !== 0)
  if (found && missing.length === 0) return found
  const mayInstall = process.getuid?.() === 0 && spawnSync('which', ['apt-get']).status === 0
  if (mayInstall) {
    console.log('Installing Chromium for the browser tests…')
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] }
    spawnSync('apt-get', ['update'], quiet)
    const packages = found ? missing : ['chromium', ...missing]
    // One package at a time, because apt installs none of them if a single name is unknown.
    for (const name of packages) spawnSync('apt-get', ['install', '-y', '--no-install-recommends', name], quiet)
  }
  const usable = findChromium()
  if (usable) return usable
  console.error(
    'The browser tests need Chromium. Install your system’s package "chromium", or set CHROMIUM to its path.',
  )
  process.exit(1)
}

if (existsSync('.env.local')) process.loadEnvFile('.env.local')

// Without the URL of a hosted backend, the application uses the local backend on its own origin.
const localBuild = process.env.VITE_BACKEND_URL ? {} : { VITE_LOCAL_BACKEND: '1' }

installPackages()
if (command === 'start') {
  // On the first start, the database is created while the application is being built.
  const prepared = new Promise((done) => {
    spawn(process.execPath, ['--import', 'tsx', 'server/backend/prepareDatabase.ts'], { stdio: 'inherit' }).on(
      'exit',
      done,
    )
  })
  tool('vite/bin/vite.js', ['build', '--logLevel', 'warn'], localBuild)
  await prepared
  node(['--max-semi-space-size=64', '--import', 'tsx', 'server/main.ts', ...rest])
} else if (command === 'dev') {
  node(['--max-semi-space-size=64', '--import', 'tsx', 'server/main.ts', '--dev', ...rest], localBuild)
} else if (command === 'test') {
  const chromium = installChromium('chromium-headless-shell')
  const folder = mkdtempSync(join(tmpdir(), 'velmora-e2e-'))
  const pages = { VITE_LOCAL_BACKEND: '1', VITE_FAST_MATCHES: '1', DIST_DIR: join(folder, 'dist') }
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }))
  await runTogether(
    ['@biomejs/biome/bin/biome', ['check', '--error-on-warnings']],
    ['typescript/bin/tsc', ['--noEmit']],
    ['vitest/vitest.mjs', ['run']],
    // The browser tests use this build.
    ['vite/bin/vite.js', ['build', '--logLevel', 'warn'], pages],
  )
  tool('@playwright/test/cli.js', ['test'], { CHROMIUM: chromium, E2E_FOLDER: folder })
} else if (command === 'bench') {
  node(['--import', 'tsx', 'scripts/bench.ts', ...rest], { CHROMIUM: installChromium() })
} else if (command === 'tester') {
  node(['--import', 'tsx', 'scripts/addTester.ts', ...rest])
} else if (command === 'schema') {
  node(['--import', 'tsx', 'server/backend/schemaFile/writeSchema.ts'])
} else {
  console.error('usage: node scripts/run.mjs start | dev | test | bench | tester | schema')
  process.exit(2)
}
