import { findBrowser, findProgram } from './findBrowser.mjs'
import { runPackage, runProgram } from './runProgram.mjs'

const canUseApt = process.getuid?.() === 0 && findProgram('apt-get') !== undefined

/**
 * Installs missing browsers for the browser tests: Chromium, and WebKit, the engine of Safari. Without apt, only Chromium
 * can be installed. Returns false if there is no Chromium in the end.
 */
export async function installBrowsers() {
  const browser = await findBrowser()
  if (canUseApt) await installWithApt(browser)
  if (browser || (await findBrowser())) return true
  console.log('Installing Chromium for the tests…')
  // With apt, Playwright also installs the libraries that its browser needs.
  const options = canUseApt ? ['--with-deps'] : []
  await runPackage(['@playwright/test/cli.js', 'install', ...options, 'chromium'])
  if (await findBrowser()) return true
  console.error('\nNo browser could be installed for the tests. Install Chrome or Chromium yourself, and try again.')
  return false
}

async function installWithApt(browser) {
  const packages = {
    ...(browser ? {} : { chromium: 'chromium' }),
    // Only Debian has this package, which belongs to its Chromium.
    ...(browser && browser !== '/usr/bin/chromium' ? {} : { 'chromium-headless-shell': 'chromium-headless-shell' }),
    WebKitWebDriver: 'webkit2gtk-driver',
    // The simulated screen for WebKit.
    'xvfb-run': 'xvfb',
    xauth: 'xauth',
  }
  const missing = Object.keys(packages).filter((program) => !findProgram(program))
  if (missing.length === 0) return
  console.log('Installing browsers for the tests…')
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (stdio, ...args) => runProgram('apt-get', args, { env, stdio })
  await apt(['ignore', 'ignore', 'inherit'], 'update')
  for (const program of missing) {
    const install = ['install', '-y', '--no-install-recommends', packages[program]]
    // Not every system has all of these packages.
    if ((await apt('ignore', '--simulate', ...install)) === 0) await apt(['ignore', 'ignore', 'inherit'], ...install)
  }
}
