import { expect } from '@playwright/test'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { startServerAtTime } from './separateServer'
import { addTester, newAccount, signIn } from './signIn'
import { test } from './test'

test('the operator page counts a match that was just played, and closes when the session ends in another tab', async ({
  browser,
}) => {
  // Uses a server without other players, so that the expected numbers are known. The operator pages update their
  // numbers only once a minute.
  const server = await startServerAtTime(new Date().toISOString(), '--empty')
  const context = await browser.newContext({ baseURL: server.url })
  await context.addInitScript(returningPlayer, { clockScale: 0.01, begin: LAST_HAND_SETTINGS })
  const page = await context.newPage()
  await signIn(page, (await newAccount(page, 'player')).email)
  await page.goto('/game')
  await page.waitForURL('**/match-summary', { timeout: 120_000 })
  await expect(page.getByTestId('scorecard-reward-chip')).toBeVisible()

  // The numbers do not include the matches of testers.
  const { email } = await newAccount(page, 'founder')
  await addTester(page, email, server.serviceKey)
  await signIn(page, email)
  await page.goto('/founder/kpis')
  const matches = page.getByTestId('founder-kpi-matches-num')
  await expect(matches).toHaveText('1')

  const otherTab = await context.newPage()
  await otherTab.goto('/profile')
  await otherTab.getByTestId('profile-section-card-identity').click()
  await otherTab.getByTestId('profile-sign-out').click()
  await expect(page.getByTestId('founder-kpis-signin-required')).toBeVisible()
  await expect(matches).toHaveCount(0)
  await context.close()
  await server.stop()
})
