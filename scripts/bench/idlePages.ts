import { type Browser, chromium } from '@playwright/test'
import { returningPlayer } from '../../e2e/returningPlayer'
import { newAccount, signIn } from '../../e2e/signIn'
import { IDLE_AFTER_MS } from '../../src/shell/motion/idlePage'
import { countPageWork, pageWorkMs } from './pageWork'

/** A mid-range phone is about four times slower than this machine. */
const SLOWDOWN = 4
const GOAL_PERCENT = 10
/** Time until pages have finished all work after loading, including the conversion of the cards to images. */
const SETTLE_TIME_MS = 30_000
const MEASURED_MS = 10_000
/** Measured for a signed-in player, because these pages then have more content. */
const SIGNED_IN_PAGES = ['/lobby', '/store', '/profile']
const PAGES = [...SIGNED_IN_PAGES, '/', '/signin', '/game']

async function measurePage(
  browser: Browser,
  baseURL: string,
  path: string,
): Promise<{ firstPercent: number; idlePercent: number }> {
  const context = await browser.newContext({ baseURL, viewport: { width: 844, height: 390 }, deviceScaleFactor: 2 })
  await context.addInitScript(returningPlayer)
  const page = await context.newPage()
  if (SIGNED_IN_PAGES.includes(path)) await signIn(page, (await newAccount(page, 'rest')).email)
  await page.goto(path)
  const devtools = await context.newCDPSession(page)
  await countPageWork(devtools)
  const measureBusyPercent = async () => {
    const [before, start] = [await pageWorkMs(devtools), performance.now()]
    await page.waitForTimeout(MEASURED_MS)
    const busyMs = (await pageWorkMs(devtools)) - before
    return (100 * SLOWDOWN * busyMs) / (performance.now() - start)
  }
  await page.waitForTimeout(SETTLE_TIME_MS)
  const firstPercent = await measureBusyPercent()
  await page.waitForTimeout(IDLE_AFTER_MS)
  const idlePercent = await measureBusyPercent()
  await context.close()
  return { firstPercent, idlePercent }
}

/** Measures how much processor time pages use while the player does nothing, before and after they become idle. */
export async function benchIdlePages(url: string): Promise<string[]> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const results = await Promise.all(PAGES.map((path) => measurePage(browser, url, path)))
    return [
      `Untouched pages, processor / ${SLOWDOWN}: share of time in which the page's thread works`,
      ...results.map(({ firstPercent, idlePercent }, index) => {
        const text = `${firstPercent.toFixed(1).padStart(5)} %, after a minute ${idlePercent.toFixed(1).padStart(4)} %`
        return `  ${PAGES[index].padEnd(10)} ${text}${Math.max(firstPercent, idlePercent) > GOAL_PERCENT ? `  over ${GOAL_PERCENT} %` : ''}`
      }),
    ]
  } finally {
    await browser.close()
  }
}
