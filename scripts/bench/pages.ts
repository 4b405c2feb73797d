import { type Browser, chromium, type Page } from '@playwright/test'
import { returningPlayer } from '../../e2e/returningPlayer'
import { sitDown } from '../../e2e/sitDown'
import { openTable } from '../../server/game/tests/openTable'
import { KESTANI_PAGES, MAIN_PAGES } from '../../src/app/pages'

const GOAL_KB = 190
const GOAL_TABLE_KB = 250
const TABLES = ['/game', '/preview/playtable', '/learn-304/tutorial', '/zoze/play', '/kestani29/play']
/** A page that starts well once may start badly the next time. */
const RUNS = 5
const GOAL_TASK_MS = 80
const MEASURED = ['/', '/lobby', '/signin', '/game']

type Seen = { paint: number; longest: number; bytes: number }

const goTo = (path: string) => (page: Page) => page.goto(path, { waitUntil: 'load' })

async function open(browser: Browser, baseURL: string, phone: boolean, enter: (page: Page) => Promise<unknown>) {
  const context = await browser.newContext({ baseURL, viewport: { width: 844, height: 390 }, deviceScaleFactor: 2 })
  const page = await context.newPage()
  await page.addInitScript(returningPlayer)
  const devtools = await context.newCDPSession(page)
  if (phone) {
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await devtools.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 70,
      downloadThroughput: (9_000_000 / 8) * 0.9,
      uploadThroughput: 1_500_000 / 8,
    })
  }
  await page.addInitScript(() => {
    const seen = { paint: 0, longest: 0, bytes: 0 }
    Object.assign(window, { seenByBench: seen })
    performance.setResourceTimingBufferSize(1000)
    // Told by the page itself: on a busy machine this process hears of it when more has come.
    new MutationObserver(() => {
      const isDrawn = document.querySelector('#root > *') && !document.querySelector('[data-testid="page-loading"]')
      // A page may lead on to another, which then is the first.
      if (!isDrawn) seen.bytes = 0
      else if (seen.bytes === 0)
        for (const entry of performance.getEntriesByType('resource') as PerformanceResourceTiming[])
          if (/\.(js|css)$/.test(entry.name)) seen.bytes += entry.transferSize
    }).observe(document, { childList: true, subtree: true })
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) seen.paint = entry.startTime
    }).observe({ type: 'largest-contentful-paint', buffered: true })
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) seen.longest = Math.max(seen.longest, duration)
    }).observe({ type: 'longtask', buffered: true })
  })
  await enter(page)
  if (phone) {
    // Looking for anything would bring scripts of our own into the page, as work that no player's phone has.
    await page.waitForTimeout(5000)
  } else {
    await page.locator('#root > *').first().waitFor({ state: 'attached' })
    await page.getByTestId('page-loading').waitFor({ state: 'detached' })
    await page.waitForTimeout(100)
  }
  const seen = await page.evaluate(() => (window as unknown as { seenByBench: Seen }).seenByBench)
  await context.close()
  return { kilobytes: seen.bytes / 1024, ...seen }
}

const weightLine = (page: string, kilobytes: number, goal: number) =>
  `  ${page.padEnd(34)} ${kilobytes.toFixed(0).padStart(4)} KB  ${kilobytes > goal ? `over ${goal}` : ''}`

/** What a player waits for: the weight of each page's first paint, and four pages as a mid-range phone shows them. */
export async function benchPages(address: string): Promise<string[]> {
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM,
    // The recorder asks who sent each request. To answer, the engine would read all code again, which no player's does.
    args: ['--js-flags=--no-enable-lazy-source-positions'],
  })
  const lines = ['Compressed scripts and styles until the first paint']
  for (const { path, load } of [{ path: '/', load: true }, ...MAIN_PAGES, ...KESTANI_PAGES]) {
    if (!load || path.includes(':')) continue
    const { kilobytes } = await open(browser, address, false, goTo(path))
    lines.push(weightLine(path, kilobytes, TABLES.includes(path) ? GOAL_TABLE_KB : GOAL_KB))
  }
  const [host] = await openTable(Number(process.env.GAME_PORT), 1)
  await host.ask('START_MATCH_WITH_BOTS', host.at)
  const { kilobytes } = await open(browser, address, false, (page) => sitDown(page, host))
  await host.leave()
  lines.push(weightLine('/game?room=… (live table)', kilobytes, GOAL_TABLE_KB))
  lines.push('A mid-range phone (processor slowed four times, 9 Mbit/s, 70 ms)')
  for (const path of MEASURED) {
    const runs: Seen[] = []
    while (runs.length < RUNS) runs.push(await open(browser, address, true, goTo(path)))
    const median = (values: number[]) => values.sort((a, b) => a - b)[RUNS >> 1]
    const paint = (median(runs.map((seen) => seen.paint)) / 1000).toFixed(2)
    // Only what lasts longer than 50 ms is told.
    const longest = runs.map((seen) => seen.longest.toFixed(0)).join(', ')
    const isOver = runs.some((seen) => seen.longest > GOAL_TASK_MS)
    lines.push(
      `  ${path.padEnd(10)} largest paint ${paint} s, longest task ${longest} ms  ${isOver ? `over ${GOAL_TASK_MS}` : ''}`,
    )
  }
  await browser.close()
  return lines
}
