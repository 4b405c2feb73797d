import { type Browser, chromium, type Page } from '@playwright/test'
import { joinSeat } from '../../e2e/joinSeat'
import { returningPlayer } from '../../e2e/returningPlayer'
import { openTable } from '../../server/game/tests/openTable'
import { KESTANI_PAGES, MAIN_PAGES } from '../../src/app/pages'
import { countPageWork, pageWorkMs } from './pageWork'

declare global {
  interface Window {
    bytesByBench: number
  }
}

const GOAL_KB = 192
const GOAL_TABLE_KB = 252
const TABLE_PAGES = ['/game', '/preview/playtable', '/learn-304/tutorial', '/zoze/play', '/kestani29/play']
/** Pages whose start is measured on a simulated phone, with the test id of the element that has to be visible. */
const MEASURED_PAGES = {
  '/': 'landing-play-free-hero',
  '/lobby': 'lobby-topbar-coins-pill',
  '/signin': 'signin-logo',
  '/decks': 'decks-coin-balance',
  '/store': 'store-entries-available',
  '/kestani29/lobby': 'kestani29-lobby',
  '/game': 'player-seat-P1-avatar-tap',
}
const VISITS_PER_PAGE = 3
/** Time for the work that pages do after their main content is visible. */
const SETTLE_TIME_MS = 1500

async function newPage(browser: Browser, baseURL: string): Promise<Page> {
  const context = await browser.newContext({ baseURL, viewport: { width: 844, height: 390 }, deviceScaleFactor: 2 })
  await context.addInitScript(returningPlayer)
  return context.newPage()
}

/**
 * Runs in the page: logs the time when the element becomes visible. An element that is covered by another one does not
 * count.
 */
function reportWhenVisible(testId: string) {
  const content = document.querySelector(`[data-testid="${testId}"]`)
  const { x, y, width, height } = content?.getBoundingClientRect() ?? new DOMRect()
  if (content?.contains(document.elementFromPoint(x + width / 2, y + height / 2)))
    console.log('seen', performance.now())
  else requestAnimationFrame(() => reportWhenVisible(testId))
}

async function start(browser: Browser, baseURL: string, path: string, testId: string) {
  const page = await newPage(browser, baseURL)
  const devtools = await page.context().newCDPSession(page)
  await countPageWork(devtools)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 70,
    downloadThroughput: (9_000_000 / 8) * 0.9,
    uploadThroughput: 1_500_000 / 8,
  })
  await page.addInitScript(reportWhenVisible, testId)
  // Locators of Playwright would inject scripts into the page, which would be measured, too.
  const consoleMessage = page.waitForEvent('console', (message) => message.text().startsWith('seen ')).catch(() => null)
  await page.goto(path)
  const message = await consoleMessage
  if (!message) throw Error(`${path}: nobody sees ${testId}`)
  await page.waitForTimeout(SETTLE_TIME_MS)
  const work = await pageWorkMs(devtools)
  await page.context().close()
  return { seen: Number(message.text().slice('seen '.length)), work }
}

/** Returns the kilobytes of scripts and style sheets that are loaded before the page is rendered. */
async function measureDownload(
  browser: Browser,
  baseURL: string,
  enter: (page: Page) => Promise<unknown>,
): Promise<number> {
  const page = await newPage(browser, baseURL)
  await page.addInitScript(() => {
    performance.setResourceTimingBufferSize(1000)
    // Measured within the page, because on a busy machine this process would notice the first render too late.
    new MutationObserver(() => {
      const isDrawn = document.querySelector('#root > *') && !document.querySelector('[data-testid="page-loading"]')
      // After a redirect, the files are counted again once the new page is rendered.
      if (!isDrawn) window.bytesByBench = 0
      else if (!window.bytesByBench)
        for (const entry of performance.getEntriesByType('resource') as PerformanceResourceTiming[])
          if (/\.(js|css)$/.test(entry.name)) window.bytesByBench += entry.transferSize
    }).observe(document, { childList: true, subtree: true })
  })
  await enter(page)
  await page.locator('#root > *').first().waitFor({ state: 'attached' })
  await page.getByTestId('page-loading').waitFor({ state: 'detached' })
  await page.waitForTimeout(100)
  const bytes = await page.evaluate(() => window.bytesByBench)
  await page.context().close()
  return bytes / 1024
}

const formatDownload = (page: string, kilobytes: number, limitKb: number) =>
  `  ${page.padEnd(34)} ${kilobytes.toFixed(0).padStart(4)} KB  ${kilobytes > limitKb ? `over ${limitKb}` : ''}`

const median = (values: number[]) =>
  values
    .sort((a, b) => a - b)
    [values.length >> 1].toFixed(0)
    .padStart(5)

/**
 * Measures how long first visits take on a mid-range phone, and the size of the files needed for the first paint of
 * each page.
 */
export async function benchPages(url: string): Promise<string[]> {
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM,
    // Without this flag, the request log makes V8 parse all code again to find the origin of each request. Players'
    // browsers do not do that.
    args: ['--js-flags=--no-enable-lazy-source-positions'],
  })
  try {
    const lines = ['First visits on a mid-range phone (processor slowed four times, 9 Mbit/s, 70 ms)']
    for (const [path, testId] of Object.entries(MEASURED_PAGES)) {
      const visits = []
      while (visits.length < VISITS_PER_PAGE) visits.push(await start(browser, url, path, testId))
      const [seen, work] = [median(visits.map((visit) => visit.seen)), median(visits.map((visit) => visit.work))]
      lines.push(`  ${path.padEnd(16)} seen after ${seen} ms, work of the page ${work} ms`)
    }
    lines.push('Compressed scripts and styles until the first paint')
    for (const path of ['/', ...Object.keys({ ...MAIN_PAGES, ...KESTANI_PAGES })]) {
      if (path.includes(':')) continue
      const kilobytes = await measureDownload(browser, url, (page) => page.goto(path))
      lines.push(formatDownload(path, kilobytes, TABLE_PAGES.includes(path) ? GOAL_TABLE_KB : GOAL_KB))
    }
    const [host] = await openTable(Number(process.env.GAME_PORT), 1)
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    const kilobytes = await measureDownload(browser, url, (page) => joinSeat(page, host))
    await host.leave()
    lines.push(formatDownload('/game?room=… (live table)', kilobytes, GOAL_TABLE_KB))
    return lines
  } finally {
    await browser.close()
  }
}
