// Finds the browsers of the browser tests and benchmarks.
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const { env, platform } = process

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome', 'msedge']

/** Default locations of browsers that their installers do not add to the PATH. */
const USUAL_PATHS = {
  darwin: [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  ],
  win32: [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA]
    .filter(Boolean)
    .flatMap((folder) => [
      join(folder, 'Google/Chrome/Application/chrome.exe'),
      join(folder, 'Microsoft/Edge/Application/msedge.exe'),
    ]),
  linux: ['/snap/bin/chromium', '/opt/google/chrome/chrome'],
}

/** Returns the full path of a program in the PATH, or undefined. */
export const findProgram = (name) =>
  (env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, platform === 'win32' ? `${name}.exe` : name))
    .find((path) => existsSync(path))

/** Returns the path of the browser that Playwright downloads, or undefined if Playwright is not installed yet. */
async function playwrightBrowser() {
  try {
    const { chromium } = await import('@playwright/test')
    return chromium.executablePath()
  } catch {
    return undefined
  }
}

/**
 * Ubuntu has programs with these names that only ask for a snap, and a downloaded browser may lack libraries. On Windows,
 * where neither happens, `--version` would open a window.
 */
const starts = (path) =>
  existsSync(path) &&
  (platform === 'win32' || spawnSync(path, ['--version'], { stdio: 'ignore', timeout: 60_000 }).status === 0)

/** Returns the path of a browser that starts, or undefined. */
export async function findBrowser() {
  if (env.CHROMIUM) return env.CHROMIUM
  const installed = [...NAMES.map(findProgram), ...(USUAL_PATHS[platform] ?? [])].filter(Boolean)
  return installed.find(starts) ?? [await playwrightBrowser()].find((path) => path && starts(path))
}

/** True if WebKit, the engine of Safari, can be opened on a simulated screen. */
export const hasWebKit = () => ['WebKitWebDriver', 'xvfb-run', 'xauth'].every(findProgram)
