import { type Browser, chromium } from '@playwright/test'

const SLOWDOWN = 4
/** Duration of two frames, with a small tolerance. */
const FRAME_LIMIT_MS = 33.5

/** How often the table is opened for each measurement. A single time depends too much on other programs. */
const VISITS = 7

async function openTable(browser: Browser, url: string, cardBackId: string) {
  const context = await browser.newContext({ viewport: { width: 844, height: 390 }, deviceScaleFactor: 2 })
  // Functions compiled by tsx call its helper `__name`, which has to be defined in the page.
  await context.addInitScript('globalThis.__name = (target) => target')
  await context.addInitScript((id) => {
    localStorage.setItem('velmora304.ownedCardBackIds.v1', JSON.stringify([id]))
    localStorage.setItem('velmora304.activeCardBackId.v1', id)
  }, cardBackId)
  const page = await context.newPage()
  await page.goto(new URL('/preview/card-back-showcase?scene=table', url).href)
  await page.getByTestId('rehearsal-deal').waitFor()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  return page
}

/** Returns the median time until the first cards are visible, over several visits. */
async function measureFirstRender(browser: Browser, url: string, cardBackId: string, button: string): Promise<number> {
  const times: number[] = []
  for (let visit = 0; visit < VISITS; visit++) {
    const page = await openTable(browser, url, cardBackId)
    times.push(await page.evaluate(measureRenderTime, button))
    await page.context().close()
  }
  return times.sort((a, b) => a - b)[Math.floor(VISITS / 2)]
}

/**
 * Measures a full table on a phone that is four times slower than this machine: the first render, and the frames while
 * all cards move.
 */
export async function benchCards(url: string): Promise<string[]> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const lines: string[] = []
    for (const cardBackId of ['back_classic', 'back_night']) {
      const hand = await measureFirstRender(browser, url, cardBackId, 'rehearsal-hand')
      const table = await measureFirstRender(browser, url, cardBackId, 'rehearsal-deal')
      const page = await openTable(browser, url, cardBackId)
      await page.getByTestId('rehearsal-ready').waitFor()
      await page.waitForTimeout(1000)
      const renderMs = await page.evaluate(measureRenderTime, 'rehearsal-deal')
      await page.waitForTimeout(500)
      const frames = await page.evaluate(measureFrameDurations)
      await page.context().close()
      frames.sort((a, b) => a - b)
      const percentile = (share: number) => (frames[Math.floor(share * (frames.length - 1))] ?? 0).toFixed(1)
      const slowFrames = frames.filter((ms) => ms > FRAME_LIMIT_MS).length
      lines.push(
        `cards, ${cardBackId}, processor / ${SLOWDOWN}: on arrival a hand of 8 in ${hand.toFixed(0)} ms, ` +
          `a table of 36 in ${table.toFixed(0)} ms; ${renderMs.toFixed(0)} ms once the deck is ready; ` +
          `moving: median ${percentile(0.5)}, 99 % ${percentile(0.99)}, worst ${percentile(1)} ms a frame, ${slowFrames} of ${frames.length} over two refreshes`,
      )
    }
    return lines
  } finally {
    await browser.close()
  }
}

/** Runs in the page: measures how long the cards take to render. */
async function measureRenderTime(button: string) {
  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve))
  const start = performance.now()
  document.querySelector<HTMLElement>(`[data-testid="${button}"]`)?.click()
  await frame()
  await frame()
  return performance.now() - start
}

/** Runs in the page: measures the frames while the cards move. */
async function measureFrameDurations() {
  const frame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve))
  const frames: number[] = []
  for (let move = 0; move < 6; move++) {
    let last = await frame()
    const start = last
    document.querySelector<HTMLElement>('[data-testid="rehearsal-move"]')?.click()
    while (last - start < 700) {
      const now = await frame()
      frames.push(now - last)
      last = now
    }
  }
  return frames
}
