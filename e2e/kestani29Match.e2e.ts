/*
 * A short match of Kestani 29 is played by touch, once online and once offline, and its reward is
 * followed into the wallet. The shared preparation signs in a new account, so the balance before
 * the match is known and the expected sum can be calculated. Both tests end with the same payment
 * check, which leaves the summary for the main lobby.
 */
import { expect, type Page } from '@playwright/test'
import { ACCOUNT_STARTER } from '../src/economy/catalogues/prices'
import type { KestaniMatchOptions } from '../src/game29/page/useKestaniTable'
import { openAndLoseConnection } from './loseConnection'
import { hasReached, play } from './playMatch'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

/** Each team has one life point left, so the next hand decides the match. */
const LAST_HAND_SETTINGS: KestaniMatchOptions = { matchSeed: 29, lifePoints: { A: 1, B: 1 }, clockScale: 0.05 }

test.use({ hasTouch: true, viewport: { width: 667, height: 375 } })

const isSummaryOpen = (page: Page) => hasReached(page, '/kestani29/match-summary')

async function preparePlayer(page: Page) {
  await page.addInitScript(returningPlayer)
  // An init script runs before the page's own scripts on every load, so the settings are in place
  // whichever page opens the match.
  await page.addInitScript((options) => {
    window.__kestani29_settings = options
  }, LAST_HAND_SETTINGS)
  await signIn(page, (await newAccount(page, 'kestani')).email)
}

/** Expects that the reward shown in the match summary was added to the wallet once. Both games share the wallet. */
async function expectPaidOnce(page: Page) {
  await expect(page.getByTestId('kestani29-ms-reward-card')).toHaveAttribute('data-reward', 'paid', { timeout: 60_000 })
  // Number reads '+150' as 150. Either side may win, so both rewards are accepted.
  const earnedCoins = Number(await page.getByTestId('kestani29-ms-reward-coins').textContent())
  expect([50, 150]).toContain(earnedCoins)
  // For example, 3,000 starting coins and a reward of 150 give '3,150'. A second payment would
  // show a higher balance.
  const balance = (ACCOUNT_STARTER.coins + earnedCoins).toLocaleString('en-US')
  await expect(page.getByTestId('kestani29-ms-reward-balance')).toHaveText(balance)
  await page.goto('/lobby')
  // The spaces around the balance keep '3,150' from matching inside '13,150'.
  await expect(page.getByTestId('lobby-topbar-coins-pill')).toHaveAccessibleName(new RegExp(` ${balance} `))
}

test('a match of Kestani 29 is played by touch, and its coins are in the wallet', async ({ page }) => {
  await preparePlayer(page)
  await page.goto('/kestani29/play')
  await page.getByTestId('bid-btn-17').tap()
  await page.getByTestId('confirm-bid').tap()
  await page.getByTestId('hand-hit-diamonds-9').tap()
  await expect(page.getByTestId('hand-card-diamonds-9')).toHaveAttribute('data-card-state', 'selected')
  await page.getByTestId('tcp-closed').tap()
  // The hand has eight cards, and with one life point per team no second hand follows.
  expect(await play(page, 'touch', isSummaryOpen(page))).toBe(8)
  await expect(page.getByTestId('kestani29-ms-hands').locator('[data-hand-n]')).toHaveCount(1)
  await expect(page.getByTestId('kestani29-ms-hands')).toContainText('You bid 17')
  await expectPaidOnce(page)
})

test('a match that is played offline shows its summary, and pays its coins once the player is online', async ({
  page,
  context,
}) => {
  await preparePlayer(page)
  // The pattern names the script of the summary page, which has to open after the match without a
  // connection.
  await openAndLoseConnection(page, '/kestani29/lobby', /\/KestaniMatchSummaryPage-.*js/)
  // The match is opened from within the application, because page.goto would request the page
  // again.
  await page.getByTestId('kestani29-mode-quickplay').tap()
  await play(page, 'touch', isSummaryOpen(page))
  // The unpaid state is checked before the connection returns, since the payment can follow at any
  // time after that.
  await expect(page.getByTestId('kestani29-ms-reward-card')).toHaveAttribute('data-reward', 'unpaid')
  await context.setOffline(false)
  await expectPaidOnce(page)
})
