// `npm test` runs all checks. `npm test -- src/table/records` and `npm test -- e2e/match` run only some of the tests.
import { existsSync, mkdtempSync, openSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { hasWebKit } from './findBrowser.mjs'
import { installBrowsers } from './installBrowsers.mjs'
import { installPackages } from './installPackages.mjs'
import { runPackage } from './runProgram.mjs'

/** Contains the reports of the tests, and the build and the data of the browser tests. */
const folder = mkdtempSync(join(tmpdir(), 'velmora-test-'))
process.env.E2E_FOLDER = folder
process.on('exit', () => rmSync(folder, { recursive: true, force: true }))
const unitReport = join(folder, 'unit.json')
const browserReport = join(folder, 'browser.json')

/** All checks: programs from node_modules with their arguments. They run at the same time. */
const CHECKS = {
  lint: ['@biomejs/biome/bin/biome', 'check', '--error-on-warnings'],
  types: ['typescript/bin/tsc', '--noEmit'],
  // The pages may only use what the oldest supported browsers have.
  'types of the pages': ['typescript/bin/tsc', '--noEmit', '--project', 'src'],
  'unit tests': ['vitest/vitest.mjs', 'run', '--reporter=default', '--reporter=json', `--outputFile=${unitReport}`],
  // Builds the game, starts its servers, and plays it in Chromium and WebKit.
  'browser tests': ['@playwright/test/cli.js', 'test', '--reporter=list,json'],
}

await installPackages({ forTests: true })
const args = process.argv.slice(2)
process.exitCode = args.length > 0 ? await testSome(args) : await testAll()

/**
 * A failure does not stop the other checks, so that one run reports all errors. Only the browser tests wait for the
 * installation of browsers, which takes more than a minute.
 */
async function testAll() {
  const browsers = installBrowsers()
  const results = await Promise.all(Object.keys(CHECKS).map((name) => runCheck(name, browsers)))
  const failures = results.filter(({ code }) => code !== 0)
  // Errors are printed last. Many build services show only the end of the output.
  for (const { output } of failures) process.stdout.write(output)
  const names = failures.map(({ name }) => name).join(', ')
  console.log(names ? `\nFailed: ${names}. The errors are above.` : '\nAll checks passed.')
  if (!hasWebKit())
    console.log('Left out: the tests in WebKit, the engine of Safari. It can only be installed with apt, as root.')
  printCounts()
  return failures[0]?.code ?? 0
}

/**
 * Runs a check. The browser tests take longest, so their output appears at once. The output of every other check is
 * printed in one piece when it has passed, and returned when it has failed.
 */
async function runCheck(name, browsers) {
  if (name === 'browser tests') {
    if (!(await browsers)) return { name, code: 1, output: 'The browser tests need Chrome or Chromium.\n' }
    const env = { ...process.env, PLAYWRIGHT_JSON_OUTPUT_NAME: browserReport }
    return { name, code: await runPackage(CHECKS[name], { env }), output: '' }
  }
  const file = join(folder, `${name}.txt`)
  const descriptor = openSync(file, 'w')
  const code = await runPackage(CHECKS[name], { stdio: ['ignore', descriptor, descriptor] })
  const output = readFileSync(file)
  if (code === 0) process.stdout.write(output)
  return { name, code, output }
}

function printCounts() {
  if (existsSync(unitReport)) {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(unitReport, 'utf8'))
    console.log(`Unit: ${numPassedTests} passed, ${numFailedTests} failed`)
  }
  if (existsSync(browserReport)) {
    const { expected, unexpected, skipped } = JSON.parse(readFileSync(browserReport, 'utf8')).stats
    console.log(`Browser: ${expected} passed, ${unexpected} failed, ${skipped} skipped`)
  }
}

/**
 * The arguments are parts of file names. Options of the test runner follow them, as in `npm test -- e2e/match --headed`.
 */
async function testSome(args) {
  const isBrowserTest = (arg) => /^(\.\/)?e2e\b|\.e2e\.ts$/.test(arg)
  const browserTests = args.filter(isBrowserTest)
  const others = args.filter((arg) => !isBrowserTest(arg))
  const areOptions = browserTests.length > 0 && others[0]?.startsWith('-')
  if (others.length > 0 && !areOptions) {
    const code = await runPackage(['vitest/vitest.mjs', 'run', ...others])
    if (code !== 0 || browserTests.length === 0) return code
  }
  if (!(await installBrowsers())) return 1
  return runPackage(['@playwright/test/cli.js', 'test', ...(areOptions ? args : browserTests)])
}
