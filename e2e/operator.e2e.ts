import { expect, test } from '@playwright/test'
import { LAST_HAND, returningPlayer } from './returningPlayer'
import { startServerAt } from './serverAt'
import { addTester, newAccount, signIn } from './signIn'

test.setTimeout(180_000)

test('a match that was just played shows in the key figures, until the session ends in another tab', async ({
  browser,
}) => {
  // Nobody else plays here, so that the figure can be told beforehand.
  const server = await startServerAt(new Date().toISOString())
  const context = await browser.newContext({ baseURL: server.address })
  await context.addInitScript(returningPlayer, { clockScale: 0.01, begin: LAST_HAND })
  const page = await context.newPage()
  const { email } = await newAccount(page, 'founder')
  await addTester(page, email, server.serviceKey)
  await signIn(page, email)

  await page.goto('/founder/kpis')
  const matches = page.getByTestId('founder-kpi-matches-num')
  // The example players have played; until it is known the figure stands at 0.
  await expect(matches).toHaveText(/^[1-9]\d*$/)
  const before = Number(await matches.textContent())
  await page.goto('/game')
  await page.waitForURL('**/match-summary', { timeout: 120_000 })
  await expect(page.getByTestId('scorecard-reward-chip')).toBeVisible()
  await page.goto('/founder/kpis')
  await expect(matches).toHaveText(String(before + 1))

  const elsewhere = await context.newPage()
  await elsewhere.goto('/lobby')
  await elsewhere.getByTestId('lobby-topbar-avatar').click()
  await elsewhere.getByTestId('player-dock-signout').click()
  await expect(page.getByTestId('founder-kpis-signin-required')).toBeVisible()
  await expect(matches).toHaveCount(0)
  await context.close()
  await server.stop()
})
