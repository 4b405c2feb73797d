import { expect, type Page, test } from '@playwright/test'
import type { ZozeSettings } from '../src/zoze/match/zozeGame'
import { returningPlayer } from './returningPlayer'

/** Each team needs one more dast, so the next one decides the match. */
const LAST_DAST: Partial<ZozeSettings> = { clockScale: 0.03, dastsWonInMatch: { A: 6, B: 6 } }

test.describe.configure({ mode: 'parallel', timeout: 120_000 })

async function sitDown(page: Page, settings: Partial<ZozeSettings>) {
  await page.addInitScript(returningPlayer)
  await page.addInitScript((given) => {
    window.__zoze_settings = given
  }, settings)
}

const legalCards = (page: Page) => page.locator('[data-testid^="zoze-hand-card-"][role="button"]')

/** Plays until the match is over. `press` plays a single card. */
async function playOut(page: Page, press: () => Promise<void>) {
  const over = page.getByTestId('zoze-match-over')
  while (!(await over.isVisible())) {
    if (await legalCards(page).first().isVisible()) await press().catch(() => {})
    else await page.waitForTimeout(20)
  }
}

test('a match can be started, played and repeated with the keyboard only', async ({ page }) => {
  const complaints: string[] = []
  page.on('pageerror', (error) => complaints.push(String(error)))
  page.on('console', (message) => message.type() === 'error' && complaints.push(message.text()))
  await sitDown(page, LAST_DAST)
  await page.goto('/zoze')
  await page.getByTestId('zoze-cta-lobby').press('Enter')
  await page.getByTestId('zoze-mode-quickplay').press('Enter')

  // The focus stays within the dialog, so Tab leads to its next button.
  await expect(page.getByTestId('zoze-declare-spades')).toBeFocused()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(page.getByTestId('zoze-scorebar')).toContainText('Zoze ♥')

  // The page must not contain the cards of other players.
  const named = page.locator(
    '[aria-label$=" of spades"], [aria-label$=" of hearts"], [aria-label$=" of diamonds"], [aria-label$=" of clubs"]',
  )
  await expect(legalCards(page)).toHaveCount(13)
  await expect(named).toHaveCount(13)

  await playOut(page, async () => {
    const hasFocus = await page.evaluate(() => document.activeElement?.closest('[data-testid="zoze-hand"]') !== null)
    if (hasFocus) await page.keyboard.press('Enter')
  })
  await expect(page.getByTestId('zoze-view-summary')).toBeFocused()
  await page.keyboard.press('Enter')

  await expect(page).toHaveURL('/zoze/match-summary')
  const told = await page.evaluate(() => JSON.parse(sessionStorage.getItem('sarvel:last-match-summary') ?? 'null'))
  expect(Math.max(told.dastsFor, told.dastsAgainst)).toBeGreaterThanOrEqual(7)
  expect(told.zozeDeclarations).toEqual([{ suit: 'hearts', bySeat: 'S1', dastIndex: 0 }])
  await expect(page.getByTestId('zoze-summary-dasts')).toHaveText(`Dasts${told.dastsFor}${told.dastsAgainst}`)
  await page.getByTestId('zoze-summary-rematch').press('Enter')
  await expect(page.getByTestId('zoze-declare-modal')).toBeVisible()
  expect(complaints).toEqual([])
})

test('a match that ends offline shows its result and leads back to the lobby', async ({ page, context }) => {
  await sitDown(page, LAST_DAST)
  // The table preloads the following pages during the player's turn.
  const ways = ['ZozeMatchSummaryPage', 'ZozeLobbyPage'].map((way) => page.waitForResponse(new RegExp(`${way}.*js`)))
  await page.goto('/zoze/play')
  await Promise.all(ways)
  await page.waitForTimeout(1000)
  await context.setOffline(true)
  await page.getByTestId('zoze-declare-clubs').click()
  await playOut(page, () => legalCards(page).first().press('Enter', { timeout: 1000 }))
  await page.getByTestId('zoze-view-summary').click()
  await page.getByTestId('zoze-summary-lobby').click()
  await expect(page.getByTestId('zoze-mode-quickplay')).toBeVisible()
})

test.describe('on a small phone', () => {
  test.use({ hasTouch: true, viewport: { width: 667, height: 375 } })

  test('every card can be tapped, and a rematch starts from zero', async ({ page }) => {
    await sitDown(page, LAST_DAST)
    await page.goto('/zoze/play')
    await page.getByTestId('zoze-declare-clubs').tap()
    await expect(legalCards(page)).toHaveCount(13)
    const touchable = () =>
      legalCards(page).evaluateAll((cards) =>
        cards.map((card) => {
          const { left, top, height } = card.getBoundingClientRect()
          const at = (x: number) => document.elementFromPoint(x, top + height / 2)
          return [left + 6, left + 18, left + 29].every((x) => card.contains(at(x)))
        }),
      )
    // Waits until all cards are dealt.
    await expect.poll(touchable).toEqual(Array(13).fill(true))
    await playOut(page, () =>
      legalCards(page)
        .first()
        .tap({ position: { x: 12, y: 30 }, timeout: 1000 }),
    )
    await page.getByTestId('zoze-rematch').tap()
    await expect(page.getByTestId('zoze-declare-modal')).toBeVisible()
    await expect(page.getByTestId('zoze-match-over')).toHaveCount(0)
  })
})
