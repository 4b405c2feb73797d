import { expect } from '@playwright/test'
import { ACCOUNT_STARTER } from '../src/economy/catalogues/prices'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

// Animations are enabled, because this test checks one.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

test('a spin whose response was lost is paid once, and the wheel still stops at its prize', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await signIn(page, (await newAccount(page, 'spinner')).email)

  let spinResult: Record<string, number> = {}
  await page.route('**/rpc/spin_daily_wheel_v1', async (route) => {
    spinResult = (await (await route.fetch()).json())[0]
    await route.abort('internetdisconnected')
  })
  await page.goto('/daily-spin')
  await page.getByTestId('daily-wheel-spin-now').click()
  await page.getByTestId('daily-wheel-retry').click()

  const award = spinResult.last_awarded_coins
    ? `+${spinResult.last_awarded_coins.toLocaleString('en-US')} Velmora Coins`
    : `+${spinResult.last_awarded_xp} XP`
  await expect(page.getByTestId('daily-wheel-result-label')).toHaveText(award)
  const wheel = page.getByTestId('daily-wheel-modal').locator('.dw-wheel')
  await expect(wheel).toHaveAttribute(
    'style',
    `transform: rotate(${2880 - 45 * Number(spinResult.last_slot_index)}deg);`,
  )

  await page.keyboard.press('Escape')
  await expect(page.getByTestId('daily-wheel-modal')).toBeHidden()
  // After the dialog has closed, the browser goes back to the page's own history entry. This would cancel a navigation
  // that starts at the same time.
  await page.waitForFunction(() => !window.history.state?.over)
  await page.goto('/profile')
  await page.getByTestId('profile-section-card-stats').click()
  const coins = (ACCOUNT_STARTER.coins + Number(spinResult.last_awarded_coins)).toLocaleString('en-US')
  await expect(page.getByTestId('wallet-card-coins')).toHaveText(coins)
})
