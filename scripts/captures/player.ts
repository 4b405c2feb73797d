import type { Browser, Page } from '@playwright/test'
import { returningPlayer } from '../../e2e/returningPlayer'

/** The layout of a large phone, scaled so that the screenshots have 1280 × 720 pixels. */
const SCREEN = { viewport: { width: 960, height: 540 }, deviceScaleFactor: 4 / 3, locale: 'en-US' }

/** Runs in the page: replaces the random numbers, so that every run deals the same cards. */
function seedRandom(seed: number) {
  let state = seed
  Math.random = () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return state / 2 ** 32
  }
}

/** Opens a page in a browser context of its own. With a `name`, a new player of this name is signed in. */
export async function openAs(browser: Browser, url: string, name?: string): Promise<Page> {
  const context = await browser.newContext({ ...SCREEN, baseURL: url })
  const page = await context.newPage()
  await page.addInitScript(returningPlayer, undefined)
  // Notifications would cover parts of the screenshot.
  await page.addInitScript(() =>
    addEventListener('DOMContentLoaded', () => {
      const style = document.createElement('style')
      style.textContent =
        '[data-testid^="achievement-toast"], [data-testid="viewport-debug-chip"] { display: none !important }'
      document.head.append(style)
    }),
  )
  if (!name) return page
  const email = `${name.toLowerCase()}.${Date.now()}@example.com`
  const password = 'only for pictures'
  await page.request.post('/backend/auth/v1/signup', { data: { email, password, data: { chosen_name: name } } })
  await page.goto('/signin')
  await page.getByTestId('email-input').fill(email)
  await page.getByTestId('password-input').fill(password)
  await page.getByTestId('email-submit').click()
  await page.waitForURL('**/lobby')
  return page
}

export const seedDeal = (page: Page, seed: number) => page.addInitScript(seedRandom, seed)

/** Plays until `isSeen` returns true. */
export async function playUntil(page: Page, isSeen: () => Promise<boolean>): Promise<void> {
  const firstElement = (selector: string) => page.locator(selector).first()
  const offers = [
    page.getByTestId('scorecard-skip'),
    page.getByTestId('tcp-closed'),
    firstElement('[data-testid^="confirm-bid"]:enabled'),
    firstElement('[data-card-state="pending"] [data-testid^="hand-hit-"]'),
    firstElement('[data-testid^="pass-bid"]:enabled'),
    firstElement('[data-testid^="bid-btn-"]:enabled'),
    firstElement('[data-card-state="playable"] [data-testid^="hand-hit-"]'),
  ]
  while (!(await isSeen())) {
    const areVisible = await Promise.all(offers.map((offer) => offer.isVisible()))
    const next = offers[areVisible.indexOf(true)]
    // The click fails if the table has changed in the meantime; the loop then looks for another button.
    if (next) await next.click({ timeout: 1000 }).catch(() => undefined)
    await page.waitForTimeout(40)
  }
}
