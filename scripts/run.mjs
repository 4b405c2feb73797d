// Runs the commands of package.json, except `npm test`, which has a file of its own. Only Node has to be installed:
// missing packages are installed before the command starts.
import { loadSettings } from '../server/loadSettings.mjs'
import { installBrowsers } from './installBrowsers.mjs'
import { installPackages } from './installPackages.mjs'
import { runScript } from './runProgram.mjs'

const COMMANDS = {
  async start(args) {
    // Each game has a build of its own, so that a second one and `npm run build` leave the running one alone.
    process.env.DIST_DIR ||= `.cache/site-${process.env.PORT || 3040}`
    const code = await runScript('scripts/buildGame.ts')
    return code === 0 ? runScript('server/main.ts', args) : code
  },
  dev: (args) => runScript('server/main.ts', ['--dev', ...args]),
  async bench(args) {
    await installBrowsers()
    return runScript('scripts/bench.ts', args)
  },
  tester: (args) => runScript('scripts/addTester.ts', args),
  'delete-account': (args) => runScript('scripts/deleteAccount.ts', args),
  migrate: () => runScript('server/backend/schema/updateHostedDatabase.ts'),
}

const [name, ...args] = process.argv.slice(2)
const isBench = name === 'bench'
await installPackages({ forTests: isBench })
// Benchmarks must not depend on the settings of a deployment.
if (!isBench) loadSettings()
// Without the settings of a hosted backend, the pages use the local backend under their own origin.
if (!process.env.VITE_BACKEND_URL) process.env.VITE_LOCAL_BACKEND = '1'
process.exitCode = await COMMANDS[name](args)
