import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import { findBrowser, findProgram } from './scripts/findBrowser.mjs'
import { freePort } from './scripts/freePort.ts'
import { maxParallelTests } from './scripts/maxParallelTests.ts'

// The test runner polls its own server, which cannot be reached through a proxy.
process.env.NO_PROXY = [process.env.NO_PROXY, '127.0.0.1', 'localhost'].filter(Boolean).join(',')

// The test runner stops its server after Ctrl+C, but not when its process is terminated.
process.on('SIGTERM', () => process.emit('SIGINT'))

// Every worker process loads this file again. The first process chooses the ports, and the others inherit them.
process.env.E2E_PORT ??= String(await freePort())
process.env.E2E_GAME_PORT ??= String(await freePort())
/** The folder for the build and the servers' data. `npm test` creates it, and deletes it afterwards. */
process.env.E2E_FOLDER ??= mkdtempSync(join(tmpdir(), 'velmora-e2e-'))
const { E2E_PORT, E2E_GAME_PORT, E2E_FOLDER } = process.env
const baseURL = `http://127.0.0.1:${E2E_PORT}`

process.env.E2E_CHROMIUM ??= (await findBrowser()) ?? ''
const CHROMIUM = process.env.E2E_CHROMIUM
if (!CHROMIUM) throw new Error('No Chromium found. Install Chrome or Chromium, or set CHROMIUM to the path of one.')
/** Chromium without a window needs a third less processor time. */
const HEADLESS_CHROMIUM = process.env.CHROMIUM ?? findProgram('chromium-headless-shell') ?? CHROMIUM
/** Pages are open too briefly to benefit from several threads for painting, or from V8's optimising compilers. */
const FOR_SHORT_VISITS = ['--num-raster-threads=1', '--js-flags=--no-opt --no-maglev']
/** This test uses the microphone, which the headless shell does not support. */
const NEEDS_WINDOW = '**/voice.e2e.ts'

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // The servers need processor time, too, and browsers render without a graphics card here.
  workers: Math.floor(maxParallelTests() * 0.75),
  projects: [
    {
      name: 'voice',
      testMatch: NEEDS_WINDOW,
      use: { launchOptions: { executablePath: CHROMIUM, args: ['--use-fake-device-for-media-stream'] } },
    },
    {
      name: 'headless',
      testMatch: '**/*.e2e.ts',
      testIgnore: NEEDS_WINDOW,
      use: { launchOptions: { executablePath: HEADLESS_CHROMIUM, args: FOR_SHORT_VISITS } },
    },
  ],
  // These limits only end tests that would otherwise wait forever. On a busy machine, a page can take half a minute to
  // respond.
  timeout: 300_000,
  expect: { timeout: 30_000 },
  reporter: 'list',
  use: {
    baseURL,
    viewport: { width: 1280, height: 720 },
    locale: 'en-US',
    // Without a graphics card, endless animations use a processor core for each open page.
    contextOptions: { reducedMotion: 'reduce' },
  },
  webServer: {
    command: 'node node_modules/vite/bin/vite.js build --logLevel warn && node --import tsx server/main.ts',
    url: baseURL,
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
