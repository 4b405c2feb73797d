import { expect, test } from '@playwright/test'
import type { KestaniMatchOptions } from '../src/game29/page/useKestaniTable'
import { isAt, play } from './playMatch'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'

/** Whoever wins the next hand wins the match. */
const LAST_HAND: KestaniMatchOptions = { matchSeed: 29, lifePoints: { A: 1, B: 1 }, clockScale: 0.05 }

test.use({ hasTouch: true, viewport: { width: 667, height: 375 } })
test.setTimeout(180_000)

test('a match of 29 by touch ends with its coins in the wallet, once', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.addInitScript((options) => {
    window.__kestani29_settings = options
  }, LAST_HAND)
  await signIn(page, (await newAccount(page, 'kestani')).email)
  await page.goto('/kestani29/play')

  await page.getByTestId('bid-btn-17').tap()
  await page.getByTestId('confirm-bid').tap()
  await page.getByTestId('hand-hit-diamonds-9').tap()
  await expect(page.getByTestId('hand-card-diamonds-9')).toHaveAttribute('data-card-state', 'selected')
  await page.getByTestId('tcp-closed').tap()
  expect(await play(page, 'touch', isAt(page, '/kestani29/match-summary'))).toBe(8)

  await expect(page.getByTestId('kestani29-ms-hands').locator('[data-hand-n]')).toHaveCount(1)
  await expect(page.getByTestId('kestani29-ms-hands')).toContainText('You bid 17')
  await expect(page.getByTestId('kestani29-ms-reward-card')).toHaveAttribute('data-reward', 'paid')
  const earned = Number(await page.getByTestId('kestani29-ms-reward-coins').textContent())
  expect([50, 150]).toContain(earned)
  const balance = (3000 + earned).toLocaleString('en-US')
  await expect(page.getByTestId('kestani29-ms-reward-balance')).toHaveText(balance)
  await page.goto('/lobby')
  await expect(page.getByTestId('lobby-topbar-coins-pill')).toHaveAccessibleName(new RegExp(` ${balance} `))
})
