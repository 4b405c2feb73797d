import { existsSync, readFileSync } from 'node:fs'
import { runProgram } from './runProgram.mjs'

/** Installs the packages of package-lock.json, if some are missing. Only tests need the development packages. */
export async function installPackages({ forTests }) {
  if (!lacksPackages(forTests)) return
  console.log('Installing packages…')
  const args = ['ci', '--include=dev', '--loglevel=error']
  // `npm_execpath` is the path of npm's own script. On Windows, "npm" is not an executable file.
  const { npm_execpath: npm } = process.env
  const code = await (npm ? runProgram(process.execPath, [npm, ...args]) : runProgram('npm', args))
  if (code !== 0) process.exit(code)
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
