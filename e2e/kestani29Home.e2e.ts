/*
 * A visitor's path is followed from the landing page through the lobby into a match against bots
 * and back, and the lobby's links are checked to stay within Kestani 29. Both tests run in a small
 * landscape viewport and read the outcome mainly from the URL.
 */
import { expect } from '@playwright/test'
import { expectBelowBar } from './expectBelowBar'
import { returningPlayer } from './returningPlayer'
import { test } from './test'

test.use({ viewport: { width: 844, height: 390 } })

test('a visitor starts a match with selected opponents from the landing page of Kestani 29', async ({ page }) => {
  await page.addInitScript(returningPlayer, undefined)
  // URLs are case-insensitive.
  await page.goto('/Kestani29')
  await expect(page).toHaveURL('/kestani29')
  await page.getByTestId('kestani29-landing-hero-cta-rules').click()
  await expectBelowBar(page.locator('#k29-scene-how'))

  await page.getByTestId('kestani29-landing-nav-cta').click()
  await expect(page).toHaveURL('/kestani29/lobby')
  await expect(page.locator('.is-landing')).toHaveCount(0)
  await page.getByTestId('kestani29-mode-private').click()
  await expect(page).toHaveURL('/kestani29/lobby')

  // The selected tier must reach both the label of the quick play button and the query of the
  // match URL.
  await page.getByTestId('kestani29-tier-elite').click()
  const quickPlay = page.getByTestId('kestani29-mode-quickplay')
  await expect(quickPlay).toContainText('3 Elite bots')
  // Enter is pressed instead of a click, so the button must also work from the keyboard.
  await quickPlay.press('Enter')
  await expect(page).toHaveURL('/kestani29/play?tier=elite')
  await expect(page.getByTestId('kestani29-stage')).toBeVisible()
  await page.getByTestId('pps-back').click()
  await page.getByTestId('leave-match-leave').click()
  await expect(page).toHaveURL('/kestani29/lobby')
})

test('every link in the lobby of Kestani 29 leads to a page of Kestani 29', async ({ page }) => {
  await page.addInitScript(returningPlayer, undefined)
  await page.goto('/kestani29/lobby')
  const links = page.getByTestId('kestani29-lobby').locator('a')
  // evaluateAll does not wait, so the first link must be there before the URLs are collected.
  await expect(links.first()).toBeVisible()
  const linkUrls = await links.evaluateAll((all) => all.map((link) => link.getAttribute('href') ?? ''))
  // Comparing the list of wrong URLs with an empty one makes a failure name them. A link without
  // href counts as '' and fails too.
  expect(linkUrls.filter((testId) => !testId.startsWith('/kestani29/'))).toEqual([])
  for (const room of [
    'ranked',
    'clubs',
    'battle-pass',
    'trophies',
    'decks',
    'card-backs',
    'replays',
    'settings',
    'private-table',
  ])
    expect(linkUrls).toContain(`/kestani29/${room}`)
})
