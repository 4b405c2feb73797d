import { chromium } from '@playwright/test'

const SLOWDOWN = 4
/** Two refreshes of the screen, with a hair's breadth for the clock. */
const FRAME_LIMIT_MS = 33.5

/** A full table on a phone four times slower than this machine: time to draw it, and its frames while all cards move. */
export async function benchCards(address: string): Promise<string[]> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const context = await browser.newContext({ viewport: { width: 844, height: 390 }, deviceScaleFactor: 2 })
    // tsx marks functions with a helper that the page does not have
    await context.addInitScript('globalThis.__name = (target) => target')
    const page = await context.newPage()
    const lines: string[] = []
    for (const back of ['back_classic', 'back_night']) {
      await page.addInitScript((id) => {
        localStorage.setItem('velmora304.ownedCardBackIds.v1', JSON.stringify([id]))
        localStorage.setItem('velmora304.activeCardBackId.v1', id)
      }, back)
      await page.goto(new URL('/preview/card-back-showcase?scene=table', address).href)
      await page.getByTestId('rehearsal-deal').waitFor()
      const session = await context.newCDPSession(page)
      await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
      const { first, drawn, frames } = await page.evaluate(watchTable)
      await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
      frames.sort((a, b) => a - b)
      const at = (share: number) => (frames[Math.floor(share * (frames.length - 1))] ?? 0).toFixed(1)
      const late = frames.filter((ms) => ms > FRAME_LIMIT_MS).length
      lines.push(
        `cards, ${back}, processor / ${SLOWDOWN}: 36 cards drawn in ${first.toFixed(0)} ms on arrival, ` +
          `${drawn.toFixed(0)} ms once the deck is ready; ` +
          `moving: median ${at(0.5)}, 99 % ${at(0.99)}, worst ${at(1)} ms a frame, ${late} of ${frames.length} over two refreshes`,
      )
    }
    return lines
  } finally {
    await browser.close()
  }
}

/** Runs in the page. */
async function watchTable() {
  const frame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve))
  const press = (id: string) => document.querySelector<HTMLElement>(`[data-testid="${id}"]`)?.click()
  const rest = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
  const deal = async () => {
    const start = performance.now()
    press('rehearsal-deal')
    await frame()
    await frame()
    return performance.now() - start
  }
  const first = await deal()
  press('rehearsal-deal')
  while (!document.querySelector('[data-testid="rehearsal-ready"]')) await rest(200)
  await rest(1000)
  const drawn = await deal()
  await rest(500)
  const frames: number[] = []
  for (let move = 0; move < 6; move++) {
    let last = await frame()
    const start = last
    press('rehearsal-move')
    while (last - start < 700) {
      const now = await frame()
      frames.push(now - last)
      last = now
    }
  }
  return { first, drawn, frames }
}
