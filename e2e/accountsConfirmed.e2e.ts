import { type Browser, expect, type Page, test } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { startSeparateServer } from './separateServer'
import { earlierLink, enter, lastMessage, signedInEmail, uniqueEmail } from './signIn'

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

/** A stranger signs up with the player's address, and then the player does. Returns the link in the latest e-mail. */
async function signUpAfterStranger(page: Page, email: string, password: string): Promise<string> {
  const stranger = { email, password: STRANGERS_PASSWORD, data: { chosen_name: 'Mallory' }, code_challenge: 'x' }
  expect((await page.request.post('/backend/auth/v1/signup', { data: stranger })).ok()).toBe(true)
  await page.goto('/signin')
  await page.getByRole('button', { name: 'Create an account' }).click()
  await enter(page, email, password)
  await expect(page.getByTestId('signin-info')).toContainText('We sent a confirmation link')
  return (await lastMessage(page.request, email)).link
}

async function expectAccountOf(page: Page, email: string, password: string) {
  await expect(page).toHaveURL(/\/lobby$/)
  expect(await signedInEmail(page)).toBe(email)
  const signIn = async (password: string) => {
    const data = { email, password }
    return (await page.request.post('/backend/auth/v1/token?grant_type=password', { data })).json()
  }
  expect((await signIn(STRANGERS_PASSWORD)).msg).toBe('Invalid login credentials')
  expect((await signIn(password)).user.user_metadata.chosen_name).toBeUndefined()
}

test('the account belongs to the player who confirms its address, also if a scanner opens the link first', async ({
  browser,
}) => {
  const page = await openBrowser(browser)
  const email = uniqueEmail('eva')
  const link = await signUpAfterStranger(page, email, 'a good secret')
  const scanner = await openBrowser(browser)
  await scanner.goto(link)
  await expect(scanner.getByTestId('new-password-input')).toBeVisible()

  // The tab with the form still knows the password.
  const tab = await page.context().newPage()
  await tab.goto(link)
  await expect(tab.getByTestId('new-password-account')).toHaveText(email)
  await expect(tab.getByTestId('new-password-input')).toHaveCount(0)
  await tab.getByTestId('new-password-submit').click()
  await expectAccountOf(tab, email, 'a good secret')
  await expect(page, 'the tab with the form').toHaveURL(/\/lobby$/)
})

test('on another device, the player enters the password again', async ({ browser }) => {
  const email = uniqueEmail('eva')
  const link = await signUpAfterStranger(await openBrowser(browser), email, 'a good secret')
  const page = await openBrowser(browser)
  await page.goto(link)
  await enterPassword(page, 'another secret')
  await expectAccountOf(page, email, 'another secret')
})

test('a link that confirms the address at once also leads to the player’s own password', async ({ browser }) => {
  const page = await openBrowser(browser)
  const email = uniqueEmail('eva')
  const link = await signUpAfterStranger(page, email, 'a good secret')
  // In the same tab, so that no page knows the password any more.
  await page.goto(earlierLink(link))
  await enterPassword(page, 'a good secret')
  await expectAccountOf(page, email, 'a good secret')
})

async function enterPassword(page: Page, password: string) {
  await page.getByTestId('new-password-input').fill(password)
  await page.getByTestId('new-password-submit').click()
}
