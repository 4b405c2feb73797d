import { type CDPSession, chromium, type Page } from '@playwright/test'
import { returningPlayer } from '../../e2e/returningPlayer'
import { clockOffset, clockScript } from '../../server/clock'
import { countPageWork, pageWorkMs } from './pageWork'

const SLOWDOWN = 4
/** Duration of two frames, with a small tolerance. */
const FRAME_LIMIT_MS = 33.5
const EVENT_DAY = '2026-06-13T12:00Z'

/** Runs in the page: records all frames and long tasks until `stopWatch` is called. */
function startWatch() {
  const recorded = { frames: [] as number[], longest: 0 }
  let last = performance.now()
  let isOver = false
  const recordFrame = (now: number) => {
    recorded.frames.push(now - last)
    last = now
    if (!isOver) requestAnimationFrame(recordFrame)
  }
  requestAnimationFrame(recordFrame)
  const observer = new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) recorded.longest = Math.max(recorded.longest, duration)
  })
  observer.observe({ type: 'longtask' })
  Object.assign(window, {
    stopWatch: () => {
      isOver = true
      observer.disconnect()
      return recorded
    },
  })
}

const stopWatch = () => (window as unknown as { stopWatch: () => { frames: number[]; longest: number } }).stopWatch()

async function watch(page: Page, devtools: CDPSession, name: string, act: () => Promise<unknown>): Promise<string> {
  await page.evaluate(startWatch)
  const before = await pageWorkMs(devtools)
  await act()
  const work = (await pageWorkMs(devtools)) - before
  const { frames, longest } = await page.evaluate(stopWatch)
  const totalMs = frames.reduce((sum, ms) => sum + ms, 0)
  const slowFrames = frames.filter((ms) => ms > FRAME_LIMIT_MS).length
  return (
    `  ${name.padEnd(24)} ${slowFrames} of ${frames.length} frames over two refreshes, worst ${Math.max(...frames).toFixed(0)} ms; ` +
    `busy ${((100 * work) / totalMs).toFixed(0)} % of the time, ` +
    (longest ? `longest task ${longest.toFixed(0)} ms` : 'no task over 50 ms')
  )
}

/**
 * Measures scrolling on the tournaments page on the day of an event, on a phone that is four times slower than this
 * machine.
 */
export async function benchTournaments(url: string): Promise<string[]> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const context = await browser.newContext({
      viewport: { width: 844, height: 390 },
      deviceScaleFactor: 2,
      hasTouch: true,
      isMobile: true,
    })
    // Functions compiled by tsx call its helper `__name`, which has to be defined in the page.
    await context.addInitScript('globalThis.__name = (target) => target')
    await context.addInitScript(clockScript(clockOffset(EVENT_DAY)))
    await context.addInitScript(returningPlayer, undefined)
    const page = await context.newPage()
    const devtools = await context.newCDPSession(page)
    await countPageWork(devtools)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
    const swipe = (xDistance: number, yDistance = 0) =>
      devtools.send('Input.synthesizeScrollGesture', {
        x: 420,
        y: 190,
        xDistance,
        yDistance,
        speed: 1600,
        gestureSourceType: 'touch',
      })

    await page.goto(new URL('/lobby', url).href)
    await page.getByTestId('lobby-premium-dock').waitFor()
    await page.waitForTimeout(3000)
    const lines = [`tournaments, processor / ${SLOWDOWN}`]
    const measure = async (name: string, act: () => Promise<unknown>) =>
      lines.push(await watch(page, devtools, name, act))

    await page.evaluate(() => {
      window.history.pushState({}, '', '/tournaments')
      window.dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    })
    await page.getByTestId('event-schedule-hub').waitFor()
    await measure('prizes count up', () => page.waitForTimeout(900))
    await page.waitForTimeout(2000)
    await measure('swipes through events', async () => {
      for (const direction of [-1, -1, 1, 1]) {
        await swipe(direction * 500)
        await page.waitForTimeout(300)
      }
    })
    await page.getByTestId('event-card-grand-opening-view-bracket').dispatchEvent('click')
    await page.getByTestId('event-detail-view').waitFor()
    await page.waitForTimeout(1500)
    await measure('swipes through sections', async () => {
      for (const direction of [-1, -1, 1, 1]) {
        await swipe(direction * 400)
        await page.waitForTimeout(300)
      }
    })
    await measure('scrolls a section', async () => {
      for (const direction of [-1, 1]) await swipe(0, direction * 200)
    })
    return lines
  } finally {
    await browser.close()
  }
}
