import { existsSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setFlagsFromString } from 'node:v8'
import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/findBrowser.mjs'

const freePort = () =>
  new Promise<number>((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const address = probe.address()
      probe.close(() => resolve(typeof address === 'object' && address ? address.port : 0))
    })
  })

// Every test process loads this file. V8's optimising compiler takes longer than the tests' own code.
setFlagsFromString('--no-opt')

// The test runner polls its own server, which cannot be reached through a proxy.
process.env.NO_PROXY = [process.env.NO_PROXY, '127.0.0.1', 'localhost'].filter(Boolean).join(',')

// A database fills all of its memory when it starts, so it starts faster with less.
process.env.DATABASE_MEMORY ??= '16MB'

// Every worker process loads this file again. The first process chooses the ports, and the others inherit them.
process.env.E2E_PORT ??= String(await freePort())
process.env.E2E_GAME_PORT ??= String(await freePort())
/**
 * True if all tests run. `npm test` then sets `E2E_FOLDER`. It builds the application in this folder, and installs a
 * browser if necessary, while the test runner and its server are starting.
 */
const isWholeTest = process.env.E2E_FOLDER !== undefined
process.env.E2E_FOLDER ??= join(tmpdir(), `velmora-e2e-${process.pid}`)
const { E2E_PORT, E2E_GAME_PORT, E2E_FOLDER } = process.env
const baseUrl = `http://127.0.0.1:${E2E_PORT}`

const CHROMIUM = await findBrowser()
if (!CHROMIUM && !isWholeTest)
  throw new Error('No Chromium found. `npm test` installs one, or set CHROMIUM to the path of yours.')
const DEBIAN_CHROMIUM = '/usr/bin/chromium'
/**
 * Chromium without a window. The full browser would also render its invisible window, which takes 40 % of the processor
 * time of each page.
 */
const HEADLESS_CHROMIUM = '/usr/bin/chromium-headless-shell'
/** This test uses the microphone, which the headless shell does not support. */
const NEEDS_WINDOW = '**/voice.e2e.ts'

/**
 * Browser features that tests do not need. `--disable-features` replaces Playwright's own list, so the first entries
 * repeat that list. The last entries render search suggestions for each new page, start a spare process, which costs as
 * much as the page itself, compile scripts in several threads, and start a process for sounds.
 */
const UNNEEDED_FEATURES = [
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsUpgrades',
  'HttpsFirstBalancedModeAutoEnable',
  'MediaRouter',
  'PaintHolding',
  'ThirdPartyStoragePartitioning',
  'OptimizationHints',
  'NetworkTimeServiceQuerying',
  'AimEnabled',
  'PreconnectToSearch',
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'SpareRendererForSitePerProcess',
  'ScriptStreaming',
  'AudioServiceOutOfProcess',
]

const launchOptions = {
  executablePath: CHROMIUM === DEBIAN_CHROMIUM && existsSync(HEADLESS_CHROMIUM) ? HEADLESS_CHROMIUM : CHROMIUM,
  args: [
    `--disable-features=${UNNEEDED_FEATURES}`,
    '--disable-quic',
    '--no-first-run',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    // Software rendering without a simulated graphics card is faster.
    '--disable-gpu',
    '--disable-software-rasterizer',
    // Chromium paints the whole page as a single tile. With the default size there would be twenty tiles, and shadows
    // would be painted once for each.
    '--default-tile-width=1280',
    '--default-tile-height=720',
    '--num-raster-threads=1',
    // Painting at half the resolution saves processor time. Screenshots keep their size, and pages see no difference.
    '--force-device-scale-factor=0.5',
    // V8's optimising compilers are off, because pages are open too briefly to benefit from them.
    '--js-flags=--no-opt --no-maglev --single-threaded-gc',
    '--use-fake-device-for-media-stream',
  ],
}

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // Tests use only three quarters of the processor cores, because the servers need processor time, too, and browsers
  // render without a graphics card here.
  workers: '75%',
  // Tests start in the alphabetical order of their files. If the last file contained a long test, all other browsers
  // would be idle while it runs, so choose file names accordingly. Each project starts browsers of its own, which takes
  // time; another project is only worth it for tests that need other browser settings.
  projects: [
    {
      name: 'voice',
      testMatch: NEEDS_WINDOW,
      use: { launchOptions: { ...launchOptions, executablePath: CHROMIUM } },
    },
    { name: 'headless', testMatch: '**/*.e2e.ts', testIgnore: NEEDS_WINDOW },
  ],
  // These limits only end tests that would otherwise wait forever. On a busy machine, a page can take half a minute to
  // respond.
  timeout: 300_000,
  expect: { timeout: 30_000 },
  reporter: 'list',
  use: {
    baseURL: baseUrl,
    viewport: { width: 1280, height: 720 },
    locale: 'en-US',
    // Without a graphics card, endless animations use a processor core for each open page.
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions,
  },
  webServer: {
    command: `${isWholeTest ? '' : 'node node_modules/vite/bin/vite.js build --logLevel warn && '}node --import tsx server/main.ts`,
    url: baseUrl,
    timeout: 900_000,
    env: {
      VITE_LOCAL_BACKEND: '1',
      VITE_FAST_MATCHES: '1',
      MESSAGES_PER_HOUR: '1000',
      PORT: E2E_PORT,
      GAME_PORT: E2E_GAME_PORT,
      DIST_DIR: join(E2E_FOLDER, 'dist'),
      DATA_DIR: join(E2E_FOLDER, 'data'),
    },
  },
})
