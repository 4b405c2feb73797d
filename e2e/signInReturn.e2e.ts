/*
 * Sends guests from three pages to sign in, each in a different way, and checks that they return
 * to the page they came from. Each helper starts on the open sign-in page and ends with its last
 * press, while the test that called it waits for the outcome. A separate test covers the opposite
 * case, in which a player who signed out on purpose is not brought back to the settings.
 */
import { expect, type Page } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { enter, lastMessage, newAccount, signIn, uniqueEmail } from './signIn'
import { test } from './test'

async function signInWithPassword(page: Page) {
  // The account is created by a request beside the page, so the sign-in form stays open and the
  // browser does not hold the new session yet.
  const { email } = await newAccount(page, 'returning')
  await enter(page, email, 'a good secret')
}

async function signInWithProvider(page: Page) {
  await page.getByTestId('signin-provider-google').click()
  await page.getByLabel('Name').fill('Gita')
  await page.getByLabel('E-mail').fill(uniqueEmail('gita'))
  await page.getByRole('button', { name: 'Continue' }).click()
}

async function signInByPhone(page: Page) {
  // Seven decimals without the leading `0.` make the rest of the number: 0.0421337 becomes
  // +94770421337, so zeros at the start are kept.
  const number = `+9477${Math.random().toFixed(7).slice(2)}`
  await page.getByTestId('kestani29-signin-phone-link').click()
  await page.getByTestId('kestani29-phone-input').fill(number)
  await page.getByTestId('kestani29-phone-request-btn').click()
  // `lastMessage` looks once and throws if it finds nothing, so the code has to be requested and
  // sent before it is called.
  await expect(page.getByTestId('kestani29-phone-code-input')).toBeVisible()
  await page.getByTestId('kestani29-phone-code-input').fill((await lastMessage(page.request, number)).code)
  await page.getByTestId('kestani29-phone-verify-btn').click()
}

for (const { path, link, reason, signIn } of [
  { path: '/friends', link: 'friends-signin-cta', reason: 'Sign in to manage friends', signIn: signInWithPassword },
  { path: '/clubs', link: 'clubs-signin', reason: 'sign in to found a club', signIn: signInWithProvider },
  { path: '/kestani29/ranked', link: 'kestani29-rk-cta', reason: 'Sign in to start', signIn: signInByPhone },
])
  test(`a guest reads at ${path} why it needs an account, and returns there after signing in`, async ({ page }) => {
    await page.addInitScript(returningPlayer)
    await page.goto(path)
    await expect(page.getByText(reason)).toBeVisible()
    await page.getByTestId(link).click()
    await signIn(page)
    await expect.poll(() => new URL(page.url()).pathname).toBe(path)
    await expect(page.getByText(reason)).toHaveCount(0)
  })

test('who signs out in the settings comes to the lobby after signing in again', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  const { email } = await newAccount(page, 'leaving')
  await signIn(page, email)
  await page.goto('/settings')
  await page.getByTestId('settings-hub-card-actions').click()
  await page.getByTestId('settings-signout-control').click()
  await enter(page, email, 'a good secret')
  await expect(page).toHaveURL('/lobby')
})
