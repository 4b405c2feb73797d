import { type Browser, expect, type Page } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { startSeparateServer } from './separateServer'
import { earlierLink, enter, lastMessage, signedInEmail, uniqueEmail } from './signIn'
import { test } from './test'

const STRANGERS_PASSWORD = 'the stranger’s secret'

// All tests use the same server.
test.describe.configure({ mode: 'default' })

let server: Awaited<ReturnType<typeof startSeparateServer>>
test.beforeAll(async () => {
  server = await startSeparateServer({ CONFIRM_EMAIL: '1' })
})
test.afterAll(() => server.stop())

async function openBrowser(browser: Browser): Promise<Page> {
  const page = await (await browser.newContext({ baseURL: server.url })).newPage()
  await page.context().addInitScript(returningPlayer)
  return page
}

/** Signs up with the form, and returns the link in the e-mail. */
async function signUp(page: Page, email: string, password: string): Promise<string> {
  await page.goto('/signin')
  await page.getByRole('button', { name: 'Create an account' }).click()
  await enter(page, email, password)
  await expect(page.getByTestId('signin-info')).toContainText('We sent a confirmation link')
  return (await lastMessage(page.request, email, server.serviceKey)).link
}

/** Signs in without changing the page, and returns the response of the backend. */
async function requestSession({ request }: Page, email: string, password: string) {
  return (await request.post('/backend/auth/v1/token?grant_type=password', { data: { email, password } })).json()
}

async function expectStrangerLockedOut(page: Page, email: string) {
  expect((await requestSession(page, email, STRANGERS_PASSWORD)).msg).toBe('Invalid login credentials')
}

async function expectAccountOf(page: Page, email: string, password: string) {
  await expect(page).toHaveURL(/\/lobby$/)
  expect(await signedInEmail(page)).toBe(email)
  await expectStrangerLockedOut(page, email)
  expect((await requestSession(page, email, password)).user.user_metadata.chosen_name).toBeUndefined()
}

test('the password of the sign-up confirms the address, also if a scanner opens the link first', async ({
  browser,
}) => {
  const page = await openBrowser(browser)
  const email = uniqueEmail('eva')
  const link = await signUp(page, email, 'a good secret')
  const scanner = await openBrowser(browser)
  await scanner.goto(link)
  await expect(scanner.getByTestId('new-password-input')).toBeVisible()

  const tab = await page.context().newPage()
  await tab.goto(link)
  await expect(tab.getByTestId('new-password-account')).toHaveText(email)
  await enterPassword(tab, 'a mistyped secret')
  await expect(tab.getByTestId('new-password-error')).toContainText('press “Forgot password?”')
  await enterPassword(tab, 'a good secret')
  await expectAccountOf(tab, email, 'a good secret')
  await expect(page, 'the tab with the form').toHaveURL(/\/lobby$/)

  // The link was used before, and now signs in another device.
  await enterPassword(scanner, 'a good secret')
  await expectAccountOf(scanner, email, 'a good secret')
})

test('a link that has expired sends a new one', async ({ browser }) => {
  const email = uniqueEmail('eva')
  const link = await signUp(await openBrowser(browser), email, 'a good secret')
  const page = await openBrowser(browser)
  await page.goto(link.replace(/token_hash=[^&]+/, 'token_hash=expired'))
  await enterPassword(page, 'a good secret')
  await expect(page.getByTestId('signin-info')).toContainText('We have sent a new one')
  await page.goto((await lastMessage(page.request, email, server.serviceKey)).link)
  await enterPassword(page, 'a good secret')
  await expectAccountOf(page, email, 'a good secret')
})

test('the owner of an address chooses a new password if a stranger has signed up with it first', async ({
  browser,
}) => {
  const email = uniqueEmail('eva')
  const page = await openBrowser(browser)
  const stranger = { email, password: STRANGERS_PASSWORD, data: { chosen_name: 'Mallory' }, code_challenge: 'x' }
  expect((await page.request.post('/backend/auth/v1/signup', { data: stranger })).ok()).toBe(true)
  await page.goto(await signUp(page, email, 'a good secret'))
  await enterPassword(page, 'a good secret')
  await expect(page.getByTestId('new-password-error')).toContainText('press “Forgot password?”')
  await page.getByTestId('new-password-forgot').click()
  // The player may give up after this error, although the link has confirmed the address.
  await enterPassword(page, 'ආ'.repeat(30))
  await expect(page.getByTestId('new-password-error')).toContainText('A Sinhala or Tamil letter counts as 3')
  await expectStrangerLockedOut(page, email)
  await enterPassword(page, 'a good secret')
  await expectAccountOf(page, email, 'a good secret')
})

test('after a link that confirms the address at once, the player signs in with the password', async ({ browser }) => {
  const page = await openBrowser(browser)
  const email = uniqueEmail('eva')
  await page.goto(earlierLink(await signUp(page, email, 'a good secret')))
  await expect(page.getByTestId('signin-info')).toContainText('Sign in here with your password')
  await enter(page, email, 'a good secret')
  await expectAccountOf(page, email, 'a good secret')
})

async function enterPassword(page: Page, password: string) {
  await page.getByTestId('new-password-input').fill(password)
  await page.getByTestId('new-password-submit').click()
}
