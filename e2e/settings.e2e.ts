/*
 * Changes a display name and the motion setting on the settings pages, and checks both away from
 * the form: the name as another account reads it from the backend, the setting after a reload. It
 * is a single test in one page, so the last check on the profile depends on the name saved at the
 * beginning.
 */
import { expect } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn, uniqueEmail } from './signIn'
import { test } from './test'

// Animations are enabled, because this test checks them.
test.use({ contextOptions: { reducedMotion: 'no-preference' } })

test.beforeEach(({ page }) => page.addInitScript(returningPlayer))

test('a player changes the name, which others see, too, and permanently disables animations', async ({ page }) => {
  const { email, userId } = await newAccount(page, 'nila')
  await signIn(page, email)
  await page.goto('/settings')
  await page.getByTestId('settings-hub-card-account').click()
  const name = page.getByTestId('settings-display-name-control')
  await name.fill('Queen of Jaffna')
  await name.press('Enter')
  // The note has to appear before the backend is read, or the request below could overtake the
  // save.
  await expect(page.getByTestId('settings-display-name-note')).toHaveText('Saved ✓')
  const friend = await page.request.post('/backend/auth/v1/signup', {
    data: { email: uniqueEmail('friend'), password: 'a good secret' },
  })
  const headers = { authorization: `Bearer ${(await friend.json()).access_token}` }
  const profileUrl = `/backend/rest/v1/profiles?select=display_name&auth_user_id=eq.${userId}`
  expect(await (await page.request.get(profileUrl, { headers })).json()).toEqual([{ display_name: 'Queen of Jaffna' }])

  await page.getByTestId('settings-detail-back').click()
  await page.getByTestId('settings-hub-card-sound').click()
  await page.getByTestId('settings-sound-reduced-motion-control').click()
  await page.reload()
  await expect(page.getByTestId('settings-hub')).toBeVisible()
  // The browser asks for no reduction here, so a count of zero has to come from the stored
  // setting.
  expect(await page.evaluate(() => document.getAnimations().length)).toBe(0)
  await page.goto('/profile')
  await expect(page.getByTestId('player-identity-hero-name')).toHaveText('Queen of Jaffna')
})
