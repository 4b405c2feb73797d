import { existsSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from '@playwright/test'

const freePort = () =>
  new Promise<number>((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const address = probe.address()
      probe.close(() => resolve(typeof address === 'object' && address ? address.port : 0))
    })
  })

// The runner reads this file again in each worker: the first reading decides, the others inherit.
process.env.E2E_PORT ??= String(await freePort())
process.env.E2E_GAME_PORT ??= String(await freePort())
process.env.E2E_FOLDER ??= join(tmpdir(), `velmora-e2e-${process.pid}`)
const { E2E_PORT, E2E_GAME_PORT, E2E_FOLDER } = process.env
/** `npm test` builds the pages beforehand, beside the unit tests. */
const isBuilt = existsSync(join(E2E_FOLDER, 'dist', 'index.html'))
const address = `http://127.0.0.1:${E2E_PORT}`

/** Several players, whole hands, and visits to every page. */
const LONG_JOURNEYS =
  '**/{coins,match,missedEnd,privateMatch,privateTable,rewards,datedEvent,friends,photo,firstVisit,start,accessible,operator,restart,twoDevices}.e2e.ts'

const USUAL_CHROMIUM = '/usr/bin/chromium'
const CHROMIUM = process.env.CHROMIUM || USUAL_CHROMIUM
/** The same engine without a window of its own: drawing that, which nobody sees, takes 40 % of the work for each page. */
const BARE_CHROMIUM = '/usr/bin/chromium-headless-shell'
/** It never lets a page have the microphone. */
const NEEDS_WINDOW = '**/voice.e2e.ts'

/**
 * What a browser of today does besides showing pages. The last three draw an address bar's suggestions for each new page,
 * which costs as much as the page itself, and start a process for a page that may never come. The runner's own list, which this one replaces, names the others.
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
]

const launchOptions = {
  executablePath: CHROMIUM === USUAL_CHROMIUM && existsSync(BARE_CHROMIUM) ? BARE_CHROMIUM : CHROMIUM,
  args: [
    `--disable-features=${UNNEEDED_FEATURES}`,
    '--disable-quic',
    '--no-first-run',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    // Drawing plainly is quicker than imitating a graphics card.
    '--disable-gpu',
    '--disable-software-rasterizer',
    // One drawing for the whole page instead of twenty pieces, each of which goes through every shadow again.
    '--default-tile-width=1280',
    '--default-tile-height=720',
    '--num-raster-threads=1',
    '--use-fake-device-for-media-stream',
  ],
}

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // Browsers draw without a graphics card here, and the servers need room to answer.
  workers: '75%',
  // In this order: a long journey that starts last would keep everybody waiting.
  projects: [
    { name: 'long', testMatch: LONG_JOURNEYS },
    {
      name: 'voice',
      testMatch: NEEDS_WINDOW,
      use: { launchOptions: { ...launchOptions, executablePath: CHROMIUM } },
    },
    { name: 'short', testMatch: '**/*.e2e.ts', testIgnore: [LONG_JOURNEYS, NEEDS_WINDOW] },
  ],
  timeout: 60_000,
  reporter: 'list',
  use: {
    baseURL: address,
    viewport: { width: 1280, height: 720 },
    locale: 'en-US',
    // Without a graphics card, ornaments that never rest take a core for each open page.
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions,
  },
  webServer: {
    command: `${isBuilt ? '' : 'node node_modules/vite/bin/vite.js build --logLevel warn && '}node --import tsx server/main.ts`,
    url: address,
    timeout: 120_000,
    env: {
      VITE_LOCAL_BACKEND: '1',
      VITE_FAST_MATCHES: '1',
      PORT: E2E_PORT,
      GAME_PORT: E2E_GAME_PORT,
      DIST_DIR: join(E2E_FOLDER, 'dist'),
      DATA_DIR: join(E2E_FOLDER, 'data'),
    },
  },
})
