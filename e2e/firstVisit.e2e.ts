import { expect } from '@playwright/test'
import { navigateInApp } from './navigateInApp'
import { answerNameQuestion, signInByForm, signUpByForm, uniqueEmail } from './signIn'
import { test } from './test'

/**
 * Hides the splash screen and the cookie notice, and mutes the music, because composing it takes much processor time.
 * Everything else is as on a first visit.
 */
const firstTimeVisitor = () => {
  localStorage.setItem('velmora304.music.prefs.v1', '{"muted":true,"volume":0.3}')
  localStorage.setItem('velmora304:consent:v1', '{"version":1,"analytics":false,"marketing":false}')
  sessionStorage.setItem('velmora304.bootSplashShown.v1', '1')
}

test('the onboarding starts on every entry page, and after it is completed, on no device of the account', async ({
  page,
  browser,
}) => {
  await page.addInitScript(firstTimeVisitor)
  await page.goto('/game')
  await expect(page.getByTestId('onboarding-title')).toBeVisible()
  await page.goto('/signin')
  await page.getByTestId('play-as-guest').click()
  await expect(page).toHaveURL(/\/onboarding$/)
  await page.getByTestId('onboarding-next').click()
  await expect(page.getByTestId('l304-engine-stage')).toBeVisible()

  await page.goto('/onboarding?step=complete')
  await page.getByTestId('onboarding-next').click()
  await expect(page).toHaveURL(/\/lobby$/)
  const email = uniqueEmail('nia')
  // The device reports the completed onboarding to the account.
  const report = page.waitForResponse(/complete_onboarding_v1/)
  await signUpByForm(page, email)
  await report
  // The guest's 1,000 coins are added to the account's own coins. The level results from the guest's 500 XP.
  const wallet = page.getByTestId('lobby-topbar-coins-pill')
  await expect(wallet).toHaveAttribute('aria-label', /4,000 Velmora Coins, Level 2/)

  const otherPage = await (await browser.newContext()).newPage()
  await otherPage.addInitScript(firstTimeVisitor)
  await signInByForm(otherPage, email)
  await expect(otherPage.getByTestId('lobby-premium-dock')).toBeVisible()
})

test('the next newcomer on a computer also gets the guided hand and the starter bundle', async ({ page }) => {
  const wallet = page.getByTestId('lobby-topbar-coins-pill')
  async function claimStarterBundle() {
    await page.goto('/onboarding?step=complete')
    await page.getByTestId('onboarding-next').click()
    await expect(wallet).toHaveAttribute('aria-label', /3,000 Velmora Coins/)
  }
  await page.addInitScript(firstTimeVisitor)
  await claimStarterBundle()
  await signUpByForm(page, uniqueEmail('nia'))
  await expect(wallet).toHaveAttribute('aria-label', /4,000 Velmora Coins/)

  await page.goto('/profile')
  await answerNameQuestion(page, 'Nia')
  await page.getByTestId('profile-section-card-identity').click()
  await page.getByTestId('profile-sign-out').click()
  await expect(page.getByTestId('profile-guest-badge')).toBeVisible()
  await navigateInApp(page, '/lobby')
  await expect(page.getByTestId('onboarding-title')).toBeVisible()
  await claimStarterBundle()
})

test('the onboarding also starts after the rules page, and Back then leads to the rules', async ({ page }) => {
  await page.addInitScript(firstTimeVisitor)
  await page.goto('/rules')
  await page.getByTestId('pps-back').click()
  await page.getByTestId('onboarding-skip').click()
  await expect(page).toHaveURL(/\/lobby$/)
  await expect(page.getByTestId('daily-streak-modal')).toBeVisible()
  await expect.poll(() => page.evaluate(() => window.history.state?.over)).toBe(1)
  await page.goBack()
  await expect(page.getByTestId('daily-streak-modal')).toHaveCount(0)
  await page.goBack()
  await expect(page).toHaveURL(/\/rules$/)
})

test('a newcomer who leaves the onboarding with Back is not led out of a match by a reload', async ({ page }) => {
  await page.addInitScript(firstTimeVisitor)
  await page.goto('/signin')
  await page.getByTestId('play-as-guest').click()
  await expect(page.getByTestId('onboarding-title')).toBeVisible()
  await page.goBack()
  await page.getByTestId('play-as-guest').click()
  await expect(page).toHaveURL(/\/lobby$/)
  await page.goto('/game')
  await expect(page.getByTestId('playtable-host')).toBeVisible()
})

test('a newcomer who leaves with Back after the guided hand still receives the starter bundle', async ({ page }) => {
  await page.addInitScript(firstTimeVisitor)
  await page.goto('/signin')
  await page.getByTestId('play-as-guest').click()
  await expect(page.getByTestId('onboarding-title')).toBeVisible()
  await page.evaluate(() => window.history.replaceState(window.history.state, '', '/onboarding?step=first_win'))
  await page.reload()
  await expect(page.getByTestId('onboarding-bundle-preview')).toBeVisible()
  await page.goBack()
  await page.getByTestId('play-as-guest').click()
  await expect(page.getByTestId('lobby-topbar-coins-pill')).toHaveAttribute('aria-label', /3,000 Velmora Coins/)
})

test('a player who reads the cookie policy after the guided hand enters the lobby with the starter bundle, also after skipping it at first', async ({
  page,
}) => {
  const at = (testId: string) => page.getByTestId(testId)
  await page.addInitScript(() => sessionStorage.setItem('velmora304.bootSplashShown.v1', '1'))
  await page.goto('/onboarding')
  await at('onboarding-skip').click()
  await expect(page).toHaveURL(/\/lobby$/)
  await page.goto('/onboarding?replay=1&step=first_win')
  await expect(at('onboarding-bundle-preview')).toBeVisible()
  await page.getByRole('link', { name: 'Cookie policy' }).click()
  await expect(at('pps-home')).toBeVisible()
  await page.reload()
  await at('pps-home').click()
  await expect(at('lobby-topbar-coins-pill')).toHaveAttribute('aria-label', /3,000 Velmora Coins/)
})

test('a newcomer reads the cookie policy before answering, and then goes on with the onboarding', async ({ page }) => {
  const at = (testId: string) => page.getByTestId(testId)
  const cookiePolicy = page.getByRole('link', { name: 'Cookie policy' })
  await page.goto('/signin')
  await at('play-as-guest').click()
  await cookiePolicy.click()
  await at('pps-back').click()
  await expect(at('onboarding-title')).toBeVisible()
  await cookiePolicy.click()
  await at('pps-home').click()
  await expect(page).toHaveURL(/\/onboarding$/)
  await at('onboarding-next').click()
  await expect(at('l304-engine-stage')).toBeVisible()

  await page.goto('/kestani29/onboarding')
  await page.getByRole('button', { name: 'Begin' }).click()
  await expect(page.getByText('A hand of eight')).toBeVisible()
  await cookiePolicy.click()
  await at('pps-back').click()
  await expect(page).toHaveURL(/\/kestani29\/onboarding$/)
  await expect(page.getByText('A hand of eight')).toBeVisible()

  await page.goto('/signin')
  await page.getByRole('button', { name: 'Create an account' }).click()
  await at('email-input').fill('nia@example.com')
  await page.getByRole('link', { name: 'Terms' }).click()
  await at('pps-back').click()
  await expect(at('email-input')).toHaveValue('nia@example.com')
  await expect(page.getByText('Already have a seat?')).toBeVisible()
})
