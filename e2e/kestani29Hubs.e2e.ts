import { expect, type Page } from '@playwright/test'
import type { KestaniMatchOptions } from '../src/game29/page/useKestaniTable'
import { hasReached, play } from './playMatch'
import { returningPlayer } from './returningPlayer'
import { clearBrowser, newAccount, signIn } from './signIn'
import { test } from './test'

/** Each team has one life point left, so the next hand decides the match. */
const LAST_HAND_SETTINGS: KestaniMatchOptions = { matchSeed: 29, lifePoints: { A: 1, B: 1 }, clockScale: 0.05 }

test.use({ viewport: { width: 844, height: 390 } })

/** Returns the replays, rank and battle pass of the signed-in player, as the pages show them. */
async function readRankAndProfile(page: Page) {
  await page.goto('/kestani29/replays')
  await expect(page.getByTestId('kestani29-rl-list').or(page.getByTestId('kestani29-rl-empty'))).toBeVisible()
  const replays = await page.locator('[data-testid^="kestani29-rl-row-"]').allInnerTexts()
  await page.goto('/kestani29/ranked')
  const chip = page.getByTestId('kestani29-rk-season').getByText(/Placement \d|Sign in/)
  await expect(chip).toBeVisible()
  const ranked = await chip.innerText()
  await page.goto('/kestani29/battle-pass')
  // The player's tier and XP appear once the account's data has loaded.
  const xpText = await page.getByText(/XP to tier/).innerText()
  const tier = await page.getByTestId('kestani29-bp-current-tier').innerText()
  return { replays, ranked, tier, way: xpText }
}

test('a played match appears once on every page that counts matches, and only for its own player', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await page.addInitScript((options) => {
    window.__kestani29_settings = options
  }, LAST_HAND_SETTINGS)
  const [player, other] = [await newAccount(page, 'counted'), await newAccount(page, 'other')]
  await signIn(page, player.email)
  await page.goto('/kestani29/play')
  await play(page, 'mouse', hasReached(page, '/kestani29/match-summary'))
  await expect(page.getByTestId('kestani29-ms-reward-card')).toHaveAttribute('data-reward', 'paid', { timeout: 60_000 })
  const isWon = (await page.getByTestId('kestani29-ms-reward-coins').textContent()) === '+150'

  const profile = await readRankAndProfile(page)
  expect(profile.replays).toHaveLength(1)
  expect(profile.replays[0]).toMatch(isWon ? /Your team won.*1 hand .*Won$/s : /Their team won.*1 hand .*Lost$/s)
  expect(profile.ranked).toBe('Placement 1 / 5')
  // XP are earned for the match and the hand, and possibly for a win.
  expect(profile.tier).toBe(isWon ? '1 / 30' : '0 / 30')
  expect(profile.way).toMatch(isWon ? /^57 \/ 115 XP to tier 2$/ : /^57 \/ 100 XP to tier 1$/)

  // Matches that were opened but not played must not replace finished ones in the list.
  for (let visitIndex = 0; visitIndex < 2; visitIndex++) {
    const openResponse = page.waitForResponse(/kestani29_open_match_v1/)
    await page.goto('/kestani29/play')
    await openResponse
  }
  const { replays } = await readRankAndProfile(page)
  expect(replays.map((row) => /\w+$/.exec(row)?.[0])).toEqual(['finished', isWon ? 'Won' : 'Lost'])

  const emptyProfile = { replays: [], tier: '0 / 30', way: '0 / 100 XP to tier 1' }
  await signIn(page, other.email)
  expect(await readRankAndProfile(page)).toEqual({ ...emptyProfile, ranked: 'Placement 0 / 5' })
  await clearBrowser(page)
  expect(await readRankAndProfile(page)).toEqual({ ...emptyProfile, ranked: 'Sign in to enter' })
})
