import { expect, type Page } from '@playwright/test'
import type { ZozeSettings } from '../src/zoze/match/zozeGame'
import { openAndLoseConnection } from './loseConnection'
import { findVisible } from './playMatch'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

/** Each team needs one more dast (one deal of the cards), so the next one decides the match. */
const LAST_DAST_SETTINGS: Partial<ZozeSettings> = {
  matchSeed: 1,
  clockScale: 0.03,
  dastsWonInMatch: { A: 6, B: 6 },
}

async function applySettings(page: Page, settings: Partial<ZozeSettings>) {
  await page.addInitScript(returningPlayer)
  await page.addInitScript((zozeSettings) => {
    window.__zoze_settings = zozeSettings
  }, settings)
}

const LEGAL_CARD = '[data-testid^="zoze-hand-card-"][data-pressable]'
const legalCards = (page: Page) => page.locator(LEGAL_CARD)

/** Plays until the match is over. `press` plays a single card. */
async function playOut(page: Page, press: () => Promise<void>) {
  while ((await findVisible(page, ['[data-testid="zoze-match-over"]', LEGAL_CARD])) === 1) await press().catch(() => {})
}

test('a match can be started, played and repeated with the keyboard only', async ({ page }) => {
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(String(error)))
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
  await applySettings(page, LAST_DAST_SETTINGS)
  await page.goto('/zoze')
  await page.getByTestId('zoze-cta-lobby').press('Enter')
  await page.getByTestId('zoze-mode-quickplay').press('Enter')

  // The focus stays within the dialog, so Tab leads to its next button.
  await expect(page.getByTestId('zoze-declare-spades')).toBeFocused()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(page.getByTestId('zoze-scorebar')).toContainText('Zoze ♥')

  // The page must not contain the cards of other players.
  const openCards = page.locator(
    '[aria-label$=" of spades"], [aria-label$=" of hearts"], [aria-label$=" of diamonds"], [aria-label$=" of clubs"]',
  )
  await expect(legalCards(page)).toHaveCount(13)
  await expect(openCards).toHaveCount(13)

  await playOut(page, async () => {
    const hasFocus = await page.evaluate(() => document.activeElement?.closest('[data-testid="zoze-hand"]') !== null)
    if (hasFocus) await page.keyboard.press('Enter')
  })
  await expect(page.getByTestId('zoze-view-summary')).toBeFocused()
  await page.keyboard.press('Enter')

  await expect(page).toHaveURL('/zoze/match-summary')
  const savedSummary = await page.evaluate(() =>
    JSON.parse(sessionStorage.getItem('sarvel:last-match-summary') ?? 'null'),
  )
  expect(Math.max(savedSummary.dastsFor, savedSummary.dastsAgainst)).toBeGreaterThanOrEqual(7)
  expect(savedSummary.zozeDeclarations).toEqual([{ suit: 'hearts', bySeat: 'S1', dastIndex: 0 }])
  await expect(page.getByTestId('zoze-summary-dasts')).toHaveText(
    `Dasts${savedSummary.dastsFor}${savedSummary.dastsAgainst}`,
  )
  await page.getByTestId('zoze-summary-rematch').press('Enter')
  await expect(page.getByTestId('zoze-declare-modal')).toBeVisible()
  expect(errors).toEqual([])
})

for (const { url, preloadedFile } of [
  { url: '/zoze/lobby', preloadedFile: /\/ZozeMatchSummaryPage-.*js/ },
  { url: '/zoze/play', preloadedFile: /\/ZozeLobbyPage-.*js/ },
]) {
  test(`with the connection lost at ${url}, a match shows its result and leads back to the lobby`, async ({ page }) => {
    await applySettings(page, LAST_DAST_SETTINGS)
    await openAndLoseConnection(page, url, preloadedFile)
    if (url === '/zoze/lobby') await page.getByTestId('zoze-mode-quickplay').click()
    await page.getByTestId('zoze-declare-clubs').click()
    await playOut(page, () => legalCards(page).first().press('Enter', { timeout: 1000 }))
    await page.getByTestId('zoze-view-summary').click()
    await page.getByTestId('zoze-summary-lobby').click()
    await expect(page.getByTestId('zoze-mode-quickplay')).toBeVisible()
  })
}

test.describe('on a small phone', () => {
  test.use({ hasTouch: true, viewport: { width: 667, height: 375 } })

  test('every card can be tapped, and a rematch starts from zero', async ({ page }) => {
    await applySettings(page, LAST_DAST_SETTINGS)
    await page.goto('/zoze/play')
    await page.getByTestId('zoze-declare-clubs').tap()
    await expect(legalCards(page)).toHaveCount(13)
    const touchableCards = () =>
      legalCards(page).evaluateAll((cards) =>
        cards.map((card) => {
          const { left, top, height } = card.getBoundingClientRect()
          const at = (x: number) => document.elementFromPoint(x, top + height / 2)
          return [left + 6, left + 18, left + 29].every((x) => card.contains(at(x)))
        }),
      )
    // Waits until all cards are dealt.
    await expect.poll(touchableCards).toEqual(Array(13).fill(true))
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
