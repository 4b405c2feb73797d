import { writeFileSync } from 'node:fs'
import { type Browser, chromium, type Page } from '@playwright/test'
import { returningPlayer } from '../../e2e/returningPlayer'
import { type FrameWork, readTrace, type TableTrace } from './tableTrace'

/** A mid-range phone is about four times slower than this machine. */
const SLOWDOWN = 4
/** Duration of two frames. */
const FRAME_LIMIT_MS = 33
const HAND_TIMEOUT_MS = 150_000
const MAX_LISTED_FRAMES = 12

/** Halves the delays of bots, but not the animations. */
const CLOCK_SCALE = 0.5

/** Runs in the page before any other script: makes every run deal the same cards. */
function useFixedDeal() {
  let state = 304
  Math.random = () => {
    state = (state + 0x6d2b79f5) | 0
    let t = Math.imul(state ^ (state >>> 15), 1 | state)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
}

/** Runs in the page: returns which buttons and cards the player can use now, and where they are. */
function describeTable() {
  const element = (selector: string) => document.querySelector<HTMLElement>(selector)
  /** In the fan, only the left part of a card is visible; the next card covers the rest. */
  const pointOf = (element: HTMLElement | null, across = 0.5) => {
    const box = element?.getBoundingClientRect()
    return box ? { x: box.left + box.width * across, y: box.top + box.height / 3 } : null
  }
  return {
    isOver: element('[data-testid="scorecard"]') !== null,
    pass: pointOf(element('[data-testid="pass-bid"]:enabled')),
    closed: pointOf(element('[data-testid="tcp-closed"]:enabled')),
    card: pointOf(element('[data-card-state="playable"] .pt-hand-hit'), 0.25),
    trick: pointOf(element('[data-testid="trick-area"]')),
  }
}

/** Plays one hand with the mouse and returns the number of cards played. Cards are alternately dragged and clicked. */
async function playHand(page: Page): Promise<number> {
  const end = Date.now() + HAND_TIMEOUT_MS
  let played = 0
  while (Date.now() < end) {
    const { isOver, pass, closed, card, trick } = await page.evaluate(describeTable)
    if (isOver) break
    const button = pass ?? closed
    if (button) await page.mouse.click(button.x, button.y)
    else if (card && trick) {
      await page.evaluate((n) => performance.mark(`own card ${n}`), ++played)
      await page.mouse.move(card.x, card.y)
      await page.mouse.down()
      if (played % 2) await page.mouse.move(trick.x, trick.y, { steps: 20 })
      await page.mouse.up()
      await page.mouse.move(5, 5)
      await page.waitForTimeout(700)
    }
    await page.waitForTimeout(150)
  }
  return played
}

async function traceHand(browser: Browser, url: string, slowdown: number): Promise<TableTrace & { played: number }> {
  const context = await browser.newContext({ viewport: { width: 844, height: 390 }, deviceScaleFactor: 2 })
  // Functions compiled by tsx call its helper `__name`, which has to be defined in the page.
  await context.addInitScript('globalThis.__name = (target) => target')
  await context.addInitScript(returningPlayer, { clockScale: CLOCK_SCALE })
  await context.addInitScript(useFixedDeal)
  const page = await context.newPage()
  // Players usually come from the lobby, which preloads parts of the table.
  await page.goto(new URL('/lobby', url).href)
  await page.waitForTimeout(10_000)
  // Browsers start audio only after the first click.
  await page.mouse.click(5, 5)
  await page.waitForTimeout(2000)
  await page.evaluate(() => {
    history.pushState(null, '', '/game')
    window.dispatchEvent(new PopStateEvent('popstate'))
  })
  await page.getByTestId('game-viewport').waitFor()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  await browser.startTracing(page, {
    categories: [
      'devtools.timeline',
      'disabled-by-default-devtools.timeline',
      'disabled-by-default-devtools.timeline.frame',
      'blink.user_timing',
    ],
  })
  const played = await playHand(page)
  const json = (await browser.stopTracing()).toString()
  if (process.env.TRACE) writeFileSync(process.env.TRACE, json)
  const trace = readTrace(json)
  await context.close()
  return { ...trace, played }
}

const ms = (value: number) => value.toFixed(value < 10 ? 1 : 0)

function describe({ atMs, lastAction, totalMs, parts }: FrameWork): string {
  const largest = Object.entries(parts).sort(([, a], [, b]) => b - a)
  const text = largest
    .filter(([, duration]) => duration * SLOWDOWN >= 1)
    .map(([part, duration]) => `${part} ${ms(duration * SLOWDOWN)}`)
  return `  ${ms(totalMs * SLOWDOWN).padStart(4)} ms at ${(atMs / 1000).toFixed(1)} s, after ${lastAction}: ${text.join(', ')}`
}

/**
 * Plays two hands at the table. The first hand runs with a slowed processor and measures how long each frame is
 * visible. The second hand measures processor time by type of work, which depends less on other programs, and
 * multiplies it to match a slower phone. If TRACE contains a file name, the browser's trace of the second hand is saved
 * there.
 */
export async function benchTable(url: string): Promise<string[]> {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  try {
    const { frameDurationsMs } = await traceHand(browser, url, SLOWDOWN)
    const { frames, taskDurationsMs, parts, durationMs, rasterMs, played } = await traceHand(browser, url, 1)
    const sortedDurations = frameDurationsMs.toSorted((a, b) => a - b)
    const frameDurationAt = (share: number) =>
      ms(sortedDurations[Math.floor(share * (sortedDurations.length - 1))] ?? 0)
    const longFrameCount = sortedDurations.filter((duration) => duration > FRAME_LIMIT_MS + 0.5).length
    const slowFrames = frames.filter(({ totalMs }) => totalMs * SLOWDOWN > FRAME_LIMIT_MS)
    const frameCosts = frames.map(({ totalMs }) => totalMs * SLOWDOWN).sort((a, b) => a - b)
    const costPercentile = (share: number) => ms(frameCosts[Math.floor(share * (frameCosts.length - 1))] ?? 0)
    const busy = Object.values(parts).reduce((sum, part) => sum + part, 0)
    const costPerCard = Object.entries(parts).map(
      ([part, duration]) => `${part} ${ms((duration * SLOWDOWN) / (4 * played))}`,
    )
    return [
      `table, processor / ${SLOWDOWN}, on the screen while anything moves: median ${frameDurationAt(0.5)}, 99 % ${frameDurationAt(0.99)}, worst ${frameDurationAt(1)} ms a frame, ${longFrameCount} of ${sortedDurations.length} over ${FRAME_LIMIT_MS} ms`,
      `  the page's own work: ${played} tricks in ${ms(durationMs / 1000)} s, ${frames.length} frames with work for the page`,
      `  in one piece, longest first: ${taskDurationsMs
        .slice(0, 5)
        .map((duration) => ms(duration * SLOWDOWN))
        .join(', ')} ms`,
      `  work a frame: median ${costPercentile(0.5)}, 99 % ${costPercentile(0.99)}, most ${costPercentile(1)} ms; ${slowFrames.length} over ${FRAME_LIMIT_MS} ms`,
      `  main thread busy ${ms((100 * busy * SLOWDOWN) / durationMs)} %; ms a card played: ${costPerCard.join(', ')}`,
      `  painting on other threads: ${ms((rasterMs * SLOWDOWN) / (4 * played))} ms a card played`,
      ...slowFrames
        .sort((a, b) => b.totalMs - a.totalMs)
        .slice(0, MAX_LISTED_FRAMES)
        .map(describe),
    ]
  } finally {
    await browser.close()
  }
}
