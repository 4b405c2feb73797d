// Runs the commands of package.json. Only Node has to be installed: missing packages are installed before the command
// starts.
import { spawn } from 'node:child_process'
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { constants, setPriority, tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { findBrowser, findProgram } from './findBrowser.mjs'

const [command, ...rest] = process.argv.slice(2)

const children = new Set()

function stop(signal) {
  for (const child of children) child.kill(signal)
  if (children.size === 0) process.exit(128 + constants.signals[signal])
}
// Passes signals on to the child processes. A terminal sends Ctrl+C to them, too, but a process manager signals this
// process only.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(signal))

/** Returns the id of a process's parent. Returns undefined if the process has ended, and on systems other than Linux. */
function parentOf(pid) {
  try {
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1).split(' ')[1]
  } catch {
    return undefined
  }
}

/** Some shells replace themselves with the command, so that the parent of this process is npm and not `sh -c …`. */
function isShell(pid) {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8').split('\0')[1] === '-c'
  } catch {
    return false
  }
}

// npm starts this script through a shell that does not forward signals. When npm is stopped, the shell ends as well,
// and this process gets a new parent process. When npm is killed, the shell stays and gets a new parent process. The
// parent of npm itself may end: `nohup npm start &` continues after a logout.
const parent = process.ppid
const npm = isShell(parent) ? parentOf(parent) : undefined
if (process.env.npm_lifecycle_event) {
  setInterval(() => {
    if (process.ppid !== parent || (npm && parentOf(parent) !== npm)) stop('SIGTERM')
  }, 500).unref()
}

/** With this priority, the unit tests end at about the same time as the browser tests, which get more processor time. */
const BACKGROUND_PRIORITY = 5

/** Lets other programs use the processor first. */
function lowerPriority({ pid }) {
  try {
    setPriority(pid, BACKGROUND_PRIORITY)
    // Linux first divides the processor between sessions, which have a priority of their own.
    if (process.platform === 'linux') writeFileSync(`/proc/${pid}/autogroup`, `${BACKGROUND_PRIORITY}`)
  } catch {
    // The program has already ended, or the system does not allow it.
  }
}

/**
 * Runs a program until it ends, and returns its exit code. With `failedOutput`, the program runs in the background: it
 * has a low priority, and its output is printed in one piece, so that it does not mix with the output of other programs.
 * If the program fails, its output is added to that list instead.
 */
function start(program, args, { env = {}, failedOutput, ...options } = {}) {
  return new Promise((done, failed) => {
    const stdio = failedOutput ? ['ignore', 'pipe', 'pipe'] : 'inherit'
    // "detached" starts a new session, for which `lowerPriority` can set a priority.
    const detached = failedOutput !== undefined && process.platform === 'linux'
    const child = spawn(program, args, { stdio, detached, env: { ...process.env, ...env }, ...options })
    children.add(child)
    if (failedOutput) lowerPriority(child)
    const output = []
    for (const stream of [child.stdout, child.stderr]) stream?.on('data', (chunk) => output.push(chunk))
    child.on('error', (error) => {
      // A program that is stopped through the option `signal` reports this error, and then closes like any other.
      if (error.name !== 'AbortError') failed(error)
    })
    child.on('close', (code, signal) => {
      children.delete(child)
      if (failedOutput && code !== 0) failedOutput.push(...output)
      else process.stdout.write(Buffer.concat(output))
      done(code ?? 128 + (constants.signals[signal] ?? 0))
    })
  })
}

async function run(program, args, options) {
  const code = await start(program, args, options)
  if (code !== 0) process.exit(code)
}

const node = (args, env) => run(process.execPath, args, { env })
const startTool = (path, args, options) => start(process.execPath, [`node_modules/${path}`, ...args], options)
const tool = (path, args = [], env = {}) => node([`node_modules/${path}`, ...args], env)

const isCheck = ['test', 'bench'].includes(command)

/**
 * Returns true if a package is missing or has the wrong version. npm lists the installed packages in
 * `node_modules/.package-lock.json`. `npm ci` does not install the development packages if NODE_ENV is "production", and
 * only tests and benchmarks need them.
 */
function lacksPackages() {
  const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = existsSync('node_modules/.package-lock.json') ? packagesIn('node_modules/.package-lock.json') : {}
  return Object.entries(packagesIn('package-lock.json')).some(
    ([path, { version, optional, dev }]) =>
      path && !optional && (!dev || isCheck) && installed[path]?.version !== version,
  )
}

/**
 * Copies the list of packages to another folder, and adds the address of each package. Without an address, npm first
 * loads the list of all versions of the package, which takes a third of the time. The committed list has no addresses,
 * because they depend on the registry. The host name is a placeholder: npm uses the configured registry instead.
 */
function addPackageAddresses(folder) {
  const list = JSON.parse(readFileSync('package-lock.json', 'utf8'))
  for (const [path, details] of Object.entries(list.packages)) {
    const name = details.name ?? path.split('node_modules/').at(-1)
    if (path) details.resolved = `https://registry.example/${name}/-/${basename(name)}-${details.version}.tgz`
  }
  mkdirSync(folder, { recursive: true })
  writeFileSync(join(folder, 'package-lock.json'), JSON.stringify(list))
  for (const file of ['package.json', '.npmrc']) copyFileSync(file, join(folder, file))
}

async function installPackages() {
  if (!lacksPackages()) return
  console.log('Installing packages…')
  const installIn = (cwd) => {
    // npm takes packages from its cache without asking the registry. It still verifies their checksums.
    const args = ['ci', '--include=dev', '--prefer-offline', '--no-audit', '--no-fund', '--loglevel=error']
    // npm writes thousands of small files, which is faster with two threads than with the default number of four.
    const env = { UV_THREADPOOL_SIZE: '2', npm_config_replace_registry_host: 'always' }
    // `npm_execpath` is the path of npm's own script, which Node can run on every system. On Windows, "npm" is not an
    // executable file.
    const { npm_execpath: npm } = process.env
    return npm?.endsWith('.js')
      ? start(process.execPath, [npm, ...args], { cwd, env })
      : start('npm', args, { cwd, env, shell: process.platform === 'win32' })
  }
  const folder = '.cache/install'
  addPackageAddresses(folder)
  if ((await installIn(folder)) === 0) {
    rmSync('node_modules', { recursive: true, force: true })
    renameSync(join(folder, 'node_modules'), 'node_modules')
    rmSync(folder, { recursive: true })
    return
  }
  // Some registries use other addresses. npm finds them with the committed list.
  const code = await installIn('.')
  if (code !== 0) process.exit(code)
}

const canUseApt = process.getuid?.() === 0 && findProgram('apt-get') !== undefined

/**
 * Returns the path of a Chromium browser, and installs one if necessary: with apt if this process has the rights for
 * it, otherwise with Playwright's installer. `further` are additional apt packages, which are skipped without apt.
 */
async function provideBrowser(...further) {
  const found = await findBrowser()
  if (!found) {
    console.log('Installing Chromium for the browser tests…')
    const quick = { PLAYWRIGHT_DOWNLOAD_CONNECTION_TIMEOUT: '10000' }
    // apt also installs the libraries that the browser needs, so Playwright's installer is only used without apt.
    if (!canUseApt) await startTool('@playwright/test/cli.js', ['install', 'chromium'], { env: quick }).catch(() => {})
  }
  const missing = process.env.CHROMIUM ? [] : further.filter((name) => !findProgram(name))
  if (canUseApt && (!found || missing.length > 0)) {
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] }
    await start('apt-get', ['update'], quiet)
    const packages = found ? missing : ['chromium', ...missing]
    const install = (...names) => start('apt-get', ['install', '-y', '--no-install-recommends', ...names], quiet)
    // If apt does not know one of the names, it installs none of the packages.
    if ((await install(...packages)) !== 0) for (const name of packages) await install(name)
  }
  return found ?? findBrowser()
}

const NO_BROWSER =
  'No Chromium was found or could be installed. Install Chrome or Chromium, or set CHROMIUM to the path of one.'

async function requireBrowser() {
  const browser = await provideBrowser()
  if (browser) return browser
  console.error(NO_BROWSER)
  process.exit(1)
}

/** Reads the numbers of passed and failed tests from the report of a test runner. */
function countTests(reportFile) {
  if (!existsSync(reportFile)) return undefined
  const { stats, numPassedTests, numFailedTests } = JSON.parse(readFileSync(reportFile, 'utf8'))
  return stats
    ? { passed: stats.expected, failed: stats.unexpected + stats.flaky }
    : { passed: numPassedTests, failed: numFailedTests }
}

/**
 * Runs all checks, the unit tests and the browser tests. A failure does not stop the others, so that one run reports all
 * errors.
 */
async function testAll(browserReady) {
  const folder = mkdtempSync(join(tmpdir(), 'velmora-e2e-'))
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }))
  const unfinishedBuild = join(folder, 'build')
  const pages = {
    VITE_LOCAL_BACKEND: '1',
    VITE_FAST_MATCHES: '1',
    E2E_FOLDER: folder,
    DIST_DIR: unfinishedBuild,
  }
  const unitReport = join(folder, 'unit.json')
  const journeyReport = join(folder, 'journeys.json')
  // Requests large memory pages on Linux, because the tests' databases copy their files into memory.
  process.env.GLIBC_TUNABLES ??= 'glibc.malloc.hugetlb=1'
  const failedOutput = []
  const inBackground = { failedOutput }

  const preparationFailed = new AbortController()

  async function buildApplication() {
    const code = await startTool('vite/bin/vite.js', ['build', '--logLevel', 'warn'], { env: pages })
    const browser = await browserReady
    if (!browser) console.error(`The browser tests did not run. ${NO_BROWSER}`)
    // The browser tests start when their server finds the application in this folder.
    if (code === 0 && browser) renameSync(unfinishedBuild, join(folder, 'dist'))
    else preparationFailed.abort()
    return code
  }

  const testInBrowser = () =>
    startTool('@playwright/test/cli.js', ['test', '--reporter=list,json'], {
      env: { E2E_FOLDER: folder, PLAYWRIGHT_JSON_OUTPUT_NAME: journeyReport },
      signal: preparationFailed.signal,
      killSignal: 'SIGINT',
    })

  const unitReporters = ['--reporter=default', '--reporter=json', `--outputFile=${unitReport}`]
  const codes = await Promise.all([
    // The servers of the browser tests and many unit tests wait for a copy of this database.
    start(process.execPath, ['--import', 'tsx', 'server/backend/prepareDatabase.ts']),
    buildApplication(),
    testInBrowser(),
    startTool('vitest/vitest.mjs', ['run', ...unitReporters], inBackground),
    startTool('@biomejs/biome/bin/biome', ['check', '--error-on-warnings'], inBackground),
    // A single thread needs less processor time in total.
    startTool('typescript/bin/tsc', ['--noEmit', '--singleThreaded'], inBackground),
    // The pages may only use what the oldest supported browsers have.
    startTool('typescript/bin/tsc', ['--noEmit', '--singleThreaded', '--project', 'src'], inBackground),
  ])
  // Errors are printed last. Many build services show only the end of the output.
  process.stdout.write(Buffer.concat(failedOutput))
  const names = ['database', 'build', 'browser tests', 'unit tests', 'lint', 'types', 'types of the pages']
  const failures = names.filter((_, index) => codes[index] !== 0)
  console.log(failures.length > 0 ? `\nFailed: ${failures.join(', ')}. The errors are above.` : '\nAll checks passed.')
  const counts = { Unit: countTests(unitReport), Browser: countTests(journeyReport) }
  for (const [name, count] of Object.entries(counts))
    if (count) console.log(`${name}: ${count.passed} passed, ${count.failed} failed`)
  process.exit(codes.find((code) => code !== 0) ?? 0)
}

/**
 * Runs single tests: `npm test -- e2e/match` for a browser test, `npm test -- src/table/records` for unit tests. Options,
 * as in `npm test -- e2e/match --headed`, are passed on.
 */
async function testSome(args) {
  const isJourney = (arg) => /^(\.\/)?e2e\b|\.e2e\.ts$/.test(arg)
  const hasJourneys = args.some(isJourney)
  const others = args.filter((arg) => !isJourney(arg))
  const areOptions = others[0]?.startsWith('-')
  if (others.length > 0 && !(hasJourneys && areOptions))
    await tool('vitest/vitest.mjs', ['run', '--passWithNoTests=false', ...others])
  if (!hasJourneys) return
  const browser = await requireBrowser()
  const journeyArgs = areOptions ? args : args.filter(isJourney)
  await tool('@playwright/test/cli.js', ['test', ...journeyArgs], { CHROMIUM: browser })
}

// Tests and benchmarks must not depend on the settings of a deployment.
if (!isCheck && existsSync('.env.local')) process.loadEnvFile('.env.local')

// Without the settings of a hosted backend, the build uses the local backend under the page's own origin.
const localBuild = process.env.VITE_BACKEND_URL ? {} : { VITE_LOCAL_BACKEND: '1' }

const isWholeTest = command === 'test' && rest.length === 0
const findTestBrowser = () => provideBrowser('chromium-headless-shell')
// apt installs the browser while npm installs the packages. Playwright's installer is one of these packages.
const earlyBrowser = isWholeTest && canUseApt ? findTestBrowser() : undefined
await installPackages()
if (command === 'start') {
  // The database is set up during the first build, in parallel.
  const prepared = start(process.execPath, ['--import', 'tsx', 'server/backend/prepareDatabase.ts'])
  await tool('vite/bin/vite.js', ['build', '--logLevel', 'warn'], localBuild)
  await prepared
  await node(['--max-semi-space-size=64', '--import', 'tsx', 'server/main.ts', ...rest])
} else if (command === 'dev') {
  await node(['--max-semi-space-size=64', '--import', 'tsx', 'server/main.ts', '--dev', ...rest], localBuild)
} else if (command === 'test') {
  await (isWholeTest ? testAll(earlyBrowser ?? findTestBrowser()) : testSome(rest))
} else if (command === 'bench') {
  const browser = await requireBrowser()
  await node(['--import', 'tsx', 'scripts/bench.ts', ...rest], { CHROMIUM: browser })
} else if (command === 'tester') {
  await node(['--import', 'tsx', 'scripts/addTester.ts', ...rest])
} else if (command === 'delete-account') {
  await node(['--import', 'tsx', 'scripts/deleteAccount.ts', ...rest])
} else if (command === 'migrate') {
  await node(['--import', 'tsx', 'server/backend/schema/updateHostedDatabase.ts'])
} else {
  console.error('usage: node scripts/run.mjs start | dev | test | bench | tester | delete-account | migrate')
  process.exit(2)
}
