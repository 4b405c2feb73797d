// Finds the browsers of the browser tests and benchmarks.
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

/**
 * Returns the path of the browser that Playwright has downloaded. Returns undefined if there is none, or if Playwright
 * is not installed yet.
 */
async function playwrightBrowser() {
  try {
    const { chromium } = await import('@playwright/test')
    return [chromium.executablePath()].find((path) => existsSync(path))
  } catch {
    return undefined
  }
}

export async function findBrowser() {
  if (env.CHROMIUM) return env.CHROMIUM
  for (const name of NAMES) {
    const path = findProgram(name)
    if (path) return path
  }
  return (USUAL_PATHS[platform] ?? []).find((path) => existsSync(path)) ?? playwrightBrowser()
}

/** True if WebKit, the engine of Safari, can be opened on a simulated screen. */
export const hasWebKit = () => ['WebKitWebDriver', 'xvfb-run', 'xauth'].every(findProgram)
