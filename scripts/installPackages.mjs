import { accessSync, constants, existsSync, mkdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { lockFile } from '../server/lockFile.mjs'
import { runProgram } from './runProgram.mjs'

/** Installs the packages of package-lock.json, if some are missing. Only tests need the development packages. */
export async function installPackages({ forTests }) {
  if (forTests) ensureWritable()
  if (!lacksPackages(forTests)) return
  console.log('Installing packages…')
  const unlock = await lockInstallation()
  if (lacksPackages(forTests)) await runInstallation()
  unlock()
}

async function runInstallation() {
  ensureWritable()
  const args = ['ci', '--include=dev', '--loglevel=error']
  // `npm_execpath` is the path of npm's own script. On Windows, "npm" is not an executable file.
  const { npm_execpath: npm } = process.env
  const code = await (npm ? runProgram(process.execPath, [npm, ...args]) : runProgram('npm', args))
  if (code !== 0) process.exit(code)
}

/**
 * Exits with a sentence if a folder belongs to another user into which npm, the build or the tests write. Their own
 * messages would be stack traces, or advise to use root again.
 */
function ensureWritable() {
  const folders = ['node_modules', 'node_modules/.cache', 'node_modules/.vite-temp', '.cache'].filter(existsSync)
  try {
    for (const folder of existsSync('node_modules') ? folders : ['.']) accessSync(folder, constants.W_OK)
  } catch ({ path }) {
    console.error(
      `This command cannot write into ${resolve(path)}, because the folder belongs to another user. If the game was once ` +
        'started with sudo, run `sudo chown -R $(id -un) .` in its folder.',
    )
    process.exit(1)
  }
}

/** Waits until no other command installs packages in this folder, because both would delete each other's files. */
async function lockInstallation() {
  try {
    mkdirSync('.cache', { recursive: true })
    for (;;) {
      const unlock = await lockFile('.cache/installation.lock')
      if (unlock) return unlock
      await sleep(500)
    }
  } catch {
    // The folder belongs to another user. Packages can be installed nevertheless.
    return () => {}
  }
}

/** Returns true if a package is missing or has the wrong version. */
function lacksPackages(forTests) {
  // npm lists the installed packages in this file.
  const installedList = 'node_modules/.package-lock.json'
  const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = existsSync(installedList) ? packagesIn(installedList) : {}
  return Object.entries(packagesIn('package-lock.json')).some(
    ([path, { version, optional, dev }]) =>
      path && !optional && (!dev || forTests) && installed[path]?.version !== version,
  )
}
