import { findBrowser, findProgram } from './findBrowser.mjs'
import { runPackage, runProgram } from './runProgram.mjs'

const canUseApt = process.getuid?.() === 0 && findProgram('apt-get') !== undefined

/**
 * Installs missing browsers for the browser tests: Chromium, and WebKit, the engine of Safari. Without apt, only Chromium
 * can be installed.
 */
export async function installBrowsers() {
  const hasChromium = (await findBrowser()) !== undefined
  if (canUseApt) {
    const packages = {
      ...(hasChromium ? {} : { chromium: 'chromium' }),
      'chromium-headless-shell': 'chromium-headless-shell',
      WebKitWebDriver: 'webkit2gtk-driver',
      // The simulated screen for WebKit.
      'xvfb-run': 'xvfb',
      xauth: 'xauth',
    }
    const missing = Object.keys(packages).filter((program) => !findProgram(program))
    if (missing.length === 0) return
    console.log('Installing browsers for the tests…')
    const options = { stdio: ['ignore', 'ignore', 'inherit'] }
    await runProgram('apt-get', ['update'], options)
    // One by one, because apt installs nothing if it does not know one of the names.
    for (const program of missing)
      await runProgram('apt-get', ['install', '-y', '--no-install-recommends', packages[program]], options)
  } else if (!hasChromium) {
    console.log('Installing Chromium for the tests…')
    await runPackage(['@playwright/test/cli.js', 'install', 'chromium'])
  }
}
