/*
 * These tests cover the ways into Kestani 29 (onboarding, sign-up, password reset, phone code) and
 * its press kit, and most flows must end in the game's own lobby. Elements are found through a
 * helper that adds the game's test id prefix. Tests that need a first-time visitor leave out the
 * returningPlayer script, and the others register it before their first navigation.
 */
import { expect, type Page } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { lastMessage, newAccount, uniqueEmail } from './signIn'
import { test } from './test'

/**
 * The end anchor makes a URL with anything after the lobby path fail, such as a leftover query.
 */
const LOBBY = /\/kestani29\/lobby$/
const at = (page: Page, name: string) => page.getByTestId(`kestani29-${name}`)

async function enter(page: Page, email: string, password: string) {
  await at(page, 'email-input').fill(email)
  await at(page, 'password-input').fill(password)
  await at(page, 'email-submit').click()
}

test('a new player of Kestani 29 completes the onboarding and signs up; Back does not return to the form', async ({
  page,
}) => {
  // Nothing is stored beforehand here, because the onboarding has to write its record itself.
  await page.goto('/kestani29/onboarding')
  for (const title of ['Hide your trump', 'A hand of eight', 'The hidden Kestani', 'Bid sixteen', 'Ready to play']) {
    await expect(at(page, 'onboarding-title')).toContainText(title)
    await at(page, 'onboarding-next').click()
  }
  await expect(page).toHaveURL(LOBBY)
  const record = await page.evaluate(() => localStorage.getItem('velmora304.onboarding.v1'))
  // If no record was stored, JSON.parse('') throws, so the test fails here.
  expect(JSON.parse(record ?? '')).toMatchObject({ completed: true, skipped: false })

  // A completed onboarding stays completed, even if the player skips it later.
  await page.goto('/kestani29/onboarding')
  await at(page, 'onboarding-skip').click()
  await expect(page).toHaveURL(LOBBY)
  // The stored text is compared as a whole, so a rewrite that changes any field is noticed, not
  // only a change of completed or skipped.
  expect(await page.evaluate(() => localStorage.getItem('velmora304.onboarding.v1'))).toBe(record)

  await page.goto('/kestani29/guest-play')
  await at(page, 'guest-signin-link').click()
  await page.getByRole('button', { name: 'Create an account' }).click()
  await enter(page, uniqueEmail('mira'), 'a good secret')
  await expect(page).toHaveURL(LOBBY)
  // Back must lead to the page before the form. This works only if the lobby has taken the place
  // of the form in the history.
  await page.goBack()
  await expect(page).toHaveURL(/\/kestani29\/guest-play$/)
})

test('a password reset for Kestani 29 leads back to its lobby', async ({ page, request }) => {
  await page.addInitScript(returningPlayer)
  const { email } = await newAccount(page, 'nila')
  await page.goto('/kestani29/signin')
  await at(page, 'signin-forgot-open').click()
  // The first request is sent with an empty email field and must give an error. The same button is
  // then used again with the address filled in.
  await at(page, 'signin-forgot-submit').click()
  await expect(at(page, 'signin-error')).toHaveText('Enter the email on your Kestani 29 account first.')
  await at(page, 'email-input').fill(email)
  await at(page, 'signin-forgot-submit').click()
  await expect(at(page, 'signin-info')).toContainText('we sent a reset link')
  await page.goto((await lastMessage(request, email)).link)
  await at(page, 'new-password-input').fill('the new secret')
  await at(page, 'new-password-submit').click()
  await expect(page).toHaveURL(LOBBY)
})

test('a phone in landscape mode shows all sign-in options above the privacy notice', async ({ page }) => {
  for (const [width, height] of [
    [844, 390],
    [667, 375],
  ]) {
    await page.setViewportSize({ width, height })
    await page.goto('/kestani29/signin')
    await expect(page.getByTestId('cookie-consent')).toBeVisible()
    // With ratio 1 the whole element must lie inside the viewport, so a link cut off at the edge
    // fails.
    await expect(at(page, 'signin-phone-link')).toBeInViewport({ ratio: 1 })
    await expect(page.getByRole('button', { name: 'Create an account' })).toBeInViewport({ ratio: 1 })
  }
})

test('signing in with a code sent to the phone leads to the lobby of Kestani 29', async ({ page, request }) => {
  await page.addInitScript(returningPlayer)
  const phone = `+9197${String(Math.random()).slice(2, 10)}`
  await page.goto('/kestani29/signin')
  await at(page, 'signin-phone-link').click()
  await at(page, 'phone-input').fill(phone)
  await at(page, 'phone-request-btn').click()
  // The number appears in the step for the code, so the message is read only after the request has
  // gone through.
  await expect(at(page, 'phone-verify')).toContainText(phone)
  await at(page, 'phone-code-input').fill((await lastMessage(request, phone)).code)
  await at(page, 'phone-verify-btn').click()
  await expect(page).toHaveURL(LOBBY)
  // A player who is already signed in does not see the form again, but is sent on to the lobby.
  await page.goto('/kestani29/signin')
  await expect(page).toHaveURL(LOBBY)
})

/** The first bytes of each file type. */
const FILE_SIGNATURES: Record<string, string> = { png: '\x89PNG', jpg: '\xff\xd8\xff', svg: '<svg' }

test('each download of the press kit of Kestani 29 has the file type of its name', async ({ page, request }) => {
  await page.addInitScript(returningPlayer)
  await page.goto('/kestani29/press-kit')
  const links = at(page, 'pk-assets').getByRole('link')
  // links.all() does not wait for elements, so the count is awaited first. Otherwise the loop
  // could run over an empty list and check nothing.
  await expect(links).toHaveCount(6)
  for (const link of await links.all()) {
    const file = (await link.getAttribute('href')) ?? ''
    const bytes = await (await request.get(file)).body()
    // latin1 turns each byte into one character, so the byte 0x89 equals '\x89', which UTF-8
    // decoding would not preserve. The last three letters of the name choose the signature:
    // 'kestani-29-wordmark.png' gives 'png'. An ending that is not listed gives undefined, which
    // startsWith reads as the text 'undefined', and the check fails.
    expect(bytes.toString('latin1').startsWith(FILE_SIGNATURES[file.slice(-3)]), file).toBe(true)
  }
  // The wait for the download starts before the click, so that the event cannot be missed.
  const [download] = await Promise.all([page.waitForEvent('download'), links.first().click()])
  expect(download.suggestedFilename()).toBe('kestani-29-wordmark.png')
  await expect(page).toHaveURL(/press-kit$/)
})
