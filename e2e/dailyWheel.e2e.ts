import { expect, test } from '@playwright/test'
import { ACCOUNT_STARTER } from '../src/economy/catalogues/prices'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'

// Motion is part of what is tested.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

test('a spin whose answer is lost has been paid once, and the wheel still lands on it', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await signIn(page, (await newAccount(page, 'spinner')).email)

  let drawn: Record<string, number> = {}
  await page.route('**/rpc/spin_daily_wheel_v1', async (route) => {
    drawn = (await (await route.fetch()).json())[0]
    await route.abort('internetdisconnected')
  })
  await page.goto('/daily-spin')
  await page.getByTestId('daily-wheel-spin-now').click()
  await page.getByTestId('daily-wheel-retry').click()

  const award = drawn.last_awarded_coins
    ? `+${drawn.last_awarded_coins.toLocaleString('en-US')} Velmora Coins`
    : `+${drawn.last_awarded_xp} XP`
  await expect(page.getByTestId('daily-wheel-result-label')).toHaveText(award)
  const wheel = page.getByTestId('daily-wheel-modal').locator('.dw-wheel')
  await expect(wheel).toHaveAttribute('style', `transform: rotate(${2880 - 45 * Number(drawn.last_slot_index)}deg);`)

  await page.keyboard.press('Escape')
  await expect(page.getByTestId('daily-wheel-modal')).toBeHidden()
  // The browser then goes back to the page's own entry, which would undo an address typed in the same instant.
  await page.waitForFunction(() => !window.history.state?.over)
  await page.goto('/profile')
  await page.getByTestId('profile-section-card-stats').click()
  const coins = (ACCOUNT_STARTER.coins + Number(drawn.last_awarded_coins)).toLocaleString('en-US')
  await expect(page.getByTestId('wallet-card-coins')).toHaveText(coins)
})
