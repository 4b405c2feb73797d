import { type Browser, expect, type Page } from '@playwright/test'
import { navigateInApp } from './navigateInApp'
import { phoneApp } from './phoneApp'
import { returningPlayer } from './returningPlayer'
import {
  answerNameQuestion,
  clearBrowser,
  earlierLink,
  enter,
  lastMessage,
  newAccount,
  publicName,
  signedInEmail,
  signIn,
  uniqueEmail,
} from './signIn'
import { test } from './test'

async function signUp(page: Page, email: string, password: string) {
  await page.goto('/signin')
  await page.getByRole('button', { name: 'Create an account' }).click()
  await enter(page, email, password)
}

/** Expects that the player is signed in, also after a reload. The sign-in page then redirects to the lobby. */
async function expectSignedInAfterReload(page: Page) {
  await expect(page).toHaveURL(/\/lobby$/)
  await page.reload()
  await page.goto('/signin')
  await expect(page).toHaveURL(/\/lobby$/)
}

async function endAllSessions({ request }: Page, email: string, password: string) {
  const tokenResponse = await request.post('/backend/auth/v1/token?grant_type=password', { data: { email, password } })
  const { access_token } = await tokenResponse.json()
  const signOutResponse = await request.post('/backend/auth/v1/logout', {
    headers: { authorization: `Bearer ${access_token}` },
  })
  expect(signOutResponse.ok(), await signOutResponse.text()).toBe(true)
}

test.beforeEach(({ page }) => page.addInitScript(returningPlayer))

test('a player signs up, chooses the public name, and signs in on another device', async ({ page, browser }) => {
  const email = uniqueEmail('ana')
  await signUp(page, email, 'a good secret')
  await expect(page.getByTestId('public-name-input')).toHaveValue('Ana')
  expect(await publicName(page), 'before the player has seen the name').toMatch(/^Guest \d{4}$/)
  await expectSignedInAfterReload(page)
  await answerNameQuestion(page, 'Ana of Galle')
  expect(await publicName(page)).toBe('Ana of Galle')

  const otherPage = await (await browser.newContext()).newPage()
  await otherPage.addInitScript(returningPlayer)
  await otherPage.goto('/signin')
  await enter(otherPage, email, 'not my secret')
  await expect(otherPage.getByTestId('signin-error')).toHaveText('Email or password is incorrect. Please try again.')
  await otherPage.getByTestId('password-input').fill('a good secret')
  await expect(otherPage.getByTestId('signin-error')).toHaveCount(0)
  await otherPage.getByTestId('email-submit').click()
  await expectSignedInAfterReload(otherPage)

  await page.goto('/profile')
  await page.getByTestId('profile-section-card-identity').click()
  await page.getByTestId('profile-sign-out').click()
  await expect(page.getByTestId('profile-guest-badge')).toBeVisible()
  await expect(page.getByTestId('account-notice')).toHaveCount(0)
  // The other device stays signed in until all sessions are ended, for example by a new password.
  await otherPage.goto('/profile')
  await otherPage.getByTestId('profile-section-card-identity').click()
  await expect(otherPage.getByTestId('profile-account-badge')).toBeVisible()
  // Leaves the profile first, because an open page would notice the end of the session at once and show the message too
  // early for this test.
  await otherPage.goto('about:blank')
  await endAllSessions(otherPage, email, 'a good secret')
  await otherPage.goto('/profile')
  await expect(otherPage.getByTestId('account-notice')).toContainText('You have been signed out.')
  await otherPage.getByTestId('profile-section-card-identity').click()
  await expect(otherPage.getByTestId('profile-guest-badge')).toBeVisible()
})

test('wrong input shows an error message, and the fields keep their text', async ({ page }) => {
  const email = uniqueEmail('bea')
  await page.request.post('/backend/auth/v1/signup', { data: { email, password: 'a good secret' } })
  const error = page.getByTestId('signin-error')
  await page.goto('/signin')
  await page.getByTestId('email-submit').click()
  await expect(error).toHaveText('Enter your email and password to continue.')
  await signUp(page, email, 'another secret')
  await expect(error).toHaveText('An account with this email already exists. Try signing in instead.')
  await enter(page, 'cem', 'a good secret')
  await expect(error).toHaveText("That doesn't look like an email address. Please check it.")
  await enter(page, uniqueEmail('cem'), 'short')
  await expect(error).toHaveText('Your password is too short. Please use at least 8 characters.')
  await expect(page.getByTestId('password-input')).toHaveValue('short')

  await page.route('**/backend/auth/**', (route) => route.abort())
  await enter(page, email, 'a good secret')
  await expect(error).toHaveText('Connection problem. Check your internet and try again.')
  await page.getByTestId('play-as-guest').click()
  await expect(page).toHaveURL(/\/lobby$/)
})

test('a sign-in without a response ends with an error after a timeout', async ({ page }) => {
  await page.route('**/backend/auth/**', () => {})
  await page.clock.install()
  await page.goto('/signin')
  await enter(page, uniqueEmail('dan'), 'a good secret')
  await expect(page.getByTestId('email-submit')).toHaveText('Signing in…')
  await page.clock.fastForward(16_000)
  await expect(page.getByTestId('signin-error')).toHaveText('Connection problem. Check your internet and try again.')
  await expect(page.getByTestId('email-submit')).toBeEnabled()
})

test('a player with a forgotten password sets a new one', async ({ page, request }) => {
  const email = uniqueEmail('eva')
  await request.post('/backend/auth/v1/signup', { data: { email, password: 'the old secret' } })
  await page.goto('/signin')
  await page.getByTestId('signin-forgot-open').click()
  await page.getByTestId('signin-forgot-submit').click()
  await expect(page.getByTestId('signin-error')).toHaveText('Enter the email you signed up with.')
  await page.getByTestId('email-input').fill(email)
  await page.getByTestId('signin-forgot-submit').click()
  await expect(page.getByTestId('signin-info')).toContainText(`If an account exists for ${email}`)

  // The e-mail is opened in another browser, in which somebody else is signed in.
  const { link } = await lastMessage(request, email)
  await clearBrowser(page)
  await signIn(page, (await newAccount(page, 'bob')).email)
  await page.goto(link)
  await page.getByTestId('account-switch-confirm').click()
  await expect(page.getByTestId('new-password-account')).toHaveText(email)
  const error = page.getByTestId('new-password-error')
  await page.getByTestId('new-password-input').fill('short')
  await page.getByTestId('new-password-submit').click()
  await expect(error).toContainText('too short')
  await page.getByTestId('new-password-input').fill('the new secret')
  // The link works once, so that a lost request must not use it up.
  await page.context().setOffline(true)
  await page.getByTestId('new-password-submit').click()
  await expect(error).toContainText('Connection problem')
  await page.context().setOffline(false)
  expect(await publicName(page)).toBe('Bob')
  // The response is lost after the backend has saved the password, so that it refuses the same one the second time. The
  // page sends the request again.
  let isLost = false
  await page.route('**/auth/v1/user', async (route) => {
    // Only the request with the new password gets no response. The page also sends others to this URL.
    if (isLost || !route.request().postDataJSON()?.password) return route.continue()
    isLost = true
    await route.fetch()
    await route.abort()
  })
  await page.getByTestId('new-password-submit').click()
  await expect.poll(() => isLost).toBe(true)
  await expectSignedInAfterReload(page)

  await page.goto(link)
  await page.getByTestId('new-password-input').fill('the new secret')
  await page.getByTestId('new-password-submit').click()
  await expect(page.getByTestId('signin-error')).toContainText('“Send reset link” sends a new one')
  await clearBrowser(page)
  await page.goto('/signin')
  await enter(page, email, 'the old secret')
  await expect(page.getByTestId('signin-error')).toContainText('Email or password is incorrect')
  await enter(page, email, 'the new secret')
  await expectSignedInAfterReload(page)
})

test('an e-mail link for another account changes nothing until the player agrees', async ({ page, request }) => {
  const { email } = await newAccount(page, 'eva')
  await signIn(page, (await newAccount(page, 'bob')).email)
  await request.post('/backend/auth/v1/recover?redirect_to=/signin', { data: { email } })
  await page.goto((await lastMessage(request, email)).link)
  const dialog = page.getByTestId('account-switch')
  await expect(dialog).toContainText(email)
  expect(page.url()).not.toContain('token')
  // The question stays open after a reload. The reload waits for the dialog's history entry, because browsers mix up
  // entries that are added during a reload.
  await page.waitForFunction(() => window.history.state?.over === 1)
  await page.reload()
  await page.getByTestId('account-switch-keep').click()
  await expect(dialog).toHaveCount(0)
  // The closed dialog removes its history entry, which would cancel a reload.
  await page.waitForFunction(() => !window.history.state?.over)
  await page.reload()
  expect(await publicName(page)).toBe('Bob')
  await expect(page).toHaveURL(/\/lobby$/)
  await expect(dialog).toHaveCount(0)
})

test('a link that redeems itself also opens if the connection is lost for a while', async ({ page, request }) => {
  const { email } = await newAccount(page, 'eva')
  await request.post('/backend/auth/v1/recover', { data: { email } })
  let lostRequests = 0
  await page.route('**/auth/v1/user', (route) => (lostRequests++ < 2 ? route.abort() : route.continue()))
  await page.goto(earlierLink((await lastMessage(request, email)).link, 'recovery'))
  await expect(page.getByTestId('signin-link-unreachable')).toContainText('your link still works here')
  await page.getByTestId('signin-link-retry').click()
  await expect(page.getByTestId('new-password-account')).toHaveText(email)
})

test('a link signs no guest in with somebody else’s account unasked', async ({ page, request }) => {
  const { email } = await newAccount(page, 'mal')
  const data = { email, password: 'a good secret' }
  const response = await request.post('/backend/auth/v1/token?grant_type=password', { data })
  const { access_token, refresh_token } = await response.json()
  await page.goto(`/lobby#${new URLSearchParams({ access_token, refresh_token })}`)
  await expect(page.getByTestId('new-password-account')).toHaveText(email)
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => key.endsWith('-auth-token')))).toEqual([])
  await page.getByTestId('new-password-guest').click()
  await page.getByTestId('play-as-guest').click()
  await page.goto('/profile')
  await page.getByTestId('profile-section-card-identity').click()
  await expect(page.getByTestId('profile-guest-badge')).toBeVisible()
})

test('who confirms the e-mail address where somebody else is signed in can sign in there, and other tabs follow', async ({
  page,
  context,
}) => {
  const { email } = await newAccount(page, 'eva')
  await signIn(page, (await newAccount(page, 'bob')).email)
  const otherTab = await context.newPage()
  await otherTab.addInitScript(returningPlayer)
  await otherTab.goto('/lobby')
  await expect(otherTab.getByTestId('lobby-premium-dock')).toBeVisible()

  // Hosted backends redirect to this URL after a link that has confirmed the address at once.
  await page.goto('/signin?code=0a1b2c3d-1111-2222-3333-444455556666')
  await expect(page.getByTestId('signin-info')).toContainText('Your email is confirmed. Sign in here')
  const senders: (string | undefined)[] = []
  otherTab.on('request', (sent) => {
    const [, claims] = (sent.headers().authorization ?? '').split('.')
    if (sent.url().includes('/rest/v1/rpc/get_'))
      senders.push(claims && JSON.parse(Buffer.from(claims, 'base64url').toString()).email)
  })
  await enter(page, email, 'a good secret')
  await expect(page).toHaveURL(/\/lobby$/)
  await expect.poll(() => senders).toContain(email)
  expect(senders, 'the other tab never sends requests as a guest').not.toContain(undefined)
})

/** Signs in with Google or Facebook. The local backend shows a page of its own instead of theirs. */
async function consent(page: Page, email: string) {
  await page.getByLabel('Name').fill('Gita')
  await page.getByLabel('E-mail').fill(email)
  await page.getByRole('button', { name: 'Continue' }).click()
}

test('a player signs in with a provider, and remains a guest after cancelling', async ({ page }) => {
  await page.goto('/signin')
  await page.getByTestId('signin-provider-facebook').click()
  await page.getByRole('link', { name: 'Cancel' }).click()
  await expect(page.getByTestId('account-notice')).toContainText('Sign-in failed. Please try again.')
  await expect(page).toHaveURL(/\/lobby$/)
  await page.goto('/signin')
  await page.getByTestId('signin-provider-google').click()
  await consent(page, uniqueEmail('gita'))
  // The page removes the sign-in code from the URL before the player is signed in.
  await expect(page.getByTestId('public-name-input')).toHaveValue('Gita')
  await expectSignedInAfterReload(page)
})

test('a sign-in with a provider works in two tabs at once', async ({ page, context }) => {
  const otherTab = await context.newPage()
  await otherTab.addInitScript(returningPlayer)
  const emails = [uniqueEmail('gita'), uniqueEmail('hari')]
  for (const tab of [page, otherTab]) {
    await tab.goto('/signin')
    await tab.getByTestId('signin-provider-google').click()
    await expect(tab.getByLabel('Name')).toBeVisible()
  }
  for (const [index, tab] of [page, otherTab].entries()) {
    await consent(tab, emails[index] ?? '')
    await expect.poll(() => signedInEmail(tab)).toBe(emails[index])
  }
})

test('if a slow sign-in with a provider fails, the sign-in page says so', async ({ page }) => {
  let answer = () => {}
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve
  })
  await page.route('**/token?grant_type=pkce', async (route) => {
    await isAnswered
    await route.fulfill({ status: 404, json: { code: 'flow_state_not_found', msg: 'invalid flow state' } })
  })
  await page.goto('/signin')
  await page.getByTestId('signin-provider-google').click()
  await consent(page, uniqueEmail('gita'))
  // The lobby opens after eight seconds without a response.
  await expect(page.getByTestId('lobby-premium-dock')).toBeVisible()
  await navigateInApp(page, '/signin')
  await expect(page.getByTestId('signin-link-opening')).toBeVisible()
  answer()
  await expect(page.getByTestId('signin-error')).toHaveText('Sign-in failed. Please try again.')
  await expect(page.getByTestId('signin-info')).toHaveCount(0)
})

test('a player signs in with a code sent to the phone', async ({ page, request }) => {
  const phone = `+9198${String(Math.random()).slice(2, 10)}`
  await page.goto('/signin/phone')
  await page.getByTestId('phone-signin-request').click()
  await expect(page.getByRole('alert')).toHaveText('Enter a valid phone number.')
  await page
    .getByTestId('phone-signin-phone')
    .fill(`${phone.slice(0, 3)} (${phone.slice(3, 8)}) ${phone.slice(8, 10)}-${phone.slice(10)}`)
  await page.getByTestId('phone-signin-request').click()
  const code = page.getByTestId('phone-signin-code')
  await code.fill('12-34 5')
  await expect(page.getByTestId('phone-signin-verify')).toBeDisabled()
  const firstCode = (await lastMessage(request, phone)).code
  await code.fill(firstCode === '123456' ? '654321' : '123456')
  await page.getByTestId('phone-signin-verify').click()
  await expect(page.getByRole('alert')).toHaveText("Code didn't match. Re-enter.")
  await page.getByRole('button', { name: 'Send a new code' }).click()
  await expect(page.getByRole('status')).toHaveText('A new code is on its way.')
  await code.fill((await lastMessage(request, phone)).code)
  await page.getByTestId('phone-signin-verify').click()
  await expectSignedInAfterReload(page)
  await expect(page.getByTestId('public-name-input')).toHaveValue(/^Guest \d{4}$/)
})

test('a guest can play immediately', async ({ page }) => {
  await page.goto('/play')
  await page.getByTestId('guest-play-instant').click()
  await expect(page).toHaveURL(/\/game$/)
  await page.goto('/play')
  await page.getByTestId('guest-play-start').click()
  await expect(page).toHaveURL(/\/lobby$/)
})

/** Returns the URL that the phone app has opened last in the phone's browser. */
async function openedPage(page: Page) {
  const lastOpenedUrl = () => page.evaluate(() => window.phone.opened.at(-1))
  await expect.poll(lastOpenedUrl).toContain('provider=google')
  return (await lastOpenedUrl()) ?? ''
}

/**
 * Signs in with Google in a separate browser, as the phone's browser would. Returns the URL that then reopens the app.
 */
async function signInOutside(browser: Browser, url: string) {
  const providerPage = await (await browser.newContext()).newPage()
  await providerPage.goto(url)
  await providerPage.getByLabel('Name').fill('Hari')
  await providerPage.getByLabel('E-mail').fill(uniqueEmail('hari'))
  await providerPage.getByRole('button', { name: 'Continue' }).click()
  const link = providerPage.getByTestId('native-oauth-bridge-manual-return')
  await expect(link).toHaveAttribute('href', /^com\.ravizidezoze\.velmora304:\/\/auth\/callback\?code=.+&bridge=1$/)
  return (await link.getAttribute('href')) ?? ''
}

test('in the phone app, a player signs in with a provider in the phone’s browser and returns to the app', async ({
  page,
  browser,
}) => {
  await page.addInitScript(phoneApp)
  await page.goto('/signin')
  await page.getByTestId('signin-provider-google').click()
  await expect(page.getByTestId('signin-oauth-redirecting')).toHaveText('Redirecting to Google…')
  const response = await signInOutside(browser, await openedPage(page))

  const comeBack = (url: string) => page.evaluate((url) => window.phone.dispatch('appUrlOpen', { url }), url)
  await comeBack('com.ravizidezoze.velmora304://auth/callback?error=access_denied&bridge=1')
  await expect(page.getByTestId('signin-error')).toHaveText('Sign-in failed. Please try again.')
  await comeBack(response)
  await expect(page).toHaveURL(/\/lobby$/)
  await answerNameQuestion(page, 'Hari')
  await page.getByTestId('lobby-topbar-avatar').click()
  await page.getByTestId('player-dock-view-profile').click()
  await page.getByTestId('profile-section-card-identity').click()
  await page.getByTestId('profile-avatar-edit').click()
  await expect.poll(() => page.evaluate(() => history.state?.over)).toBe(1)
  await page.goBack()
  await expect(page.getByTestId('avatar-source-sheet')).toHaveCount(0)
  await expect(page.getByTestId('profile-avatar-edit')).toBeVisible()
  await page.goto('/lobby')
  await expectSignedInAfterReload(page)
})

test('in the phone app, the sign-in can be retried if no browser opens, and completes even if the app was closed in between', async ({
  page,
  browser,
}) => {
  await page.addInitScript(phoneApp)
  await page.goto('/signin')
  await page.evaluate(() => (window.phone.isBrowserBroken = true))
  await page.getByTestId('signin-provider-google').click()
  await expect(page.getByTestId('signin-error')).toHaveText('Sign-in failed. Please try again.')
  const troubleButton = page.getByTestId('signin-oauth-trouble-fallback-button')
  await expect(troubleButton).toHaveText('Try Google again in browser')
  await troubleButton.click()
  await expect(page.getByTestId('signin-error')).toHaveText(
    'Could not open the browser. Try again or use Enter as Guest.',
  )
  await page.evaluate(() => (window.phone.isBrowserBroken = false))
  await troubleButton.click()

  const response = await signInOutside(browser, await openedPage(page))
  await page.evaluate((url) => localStorage.setItem('test.launchUrl', url), response)
  await page.goto('/')
  await expectSignedInAfterReload(page)
})
