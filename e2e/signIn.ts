import { join } from 'node:path'
import { type APIRequestContext, expect, type Page } from '@playwright/test'
import { openKeys } from '../server/backend/auth/keys'
import { waitForHistory } from './waitForHistory'

const PASSWORD = 'a good secret'

export const uniqueEmail = (name: string) => `${name}.${Math.random().toString(36).slice(2)}@example.com`

/** New accounts are signed in. `signIn` uses that session once, instead of requesting another one. */
const firstSessions = new Map<string, string>()

export async function newAccount({ request }: Page, name: string): Promise<{ email: string; userId: string }> {
  const email = uniqueEmail(name)
  const chosen_name = name.charAt(0).toUpperCase() + name.slice(1)
  const response = await request.post('/backend/auth/v1/signup', {
    data: { email, password: PASSWORD, data: { chosen_name } },
  })
  firstSessions.set(email, await response.text())
  return { email, userId: (await response.json()).user.id }
}

/** Returns the headers that give full access to a backend. Without a key, it is the backend of most tests. */
async function serviceHeaders(ownServerKey?: string) {
  const serviceKey = ownServerKey ?? (await openKeys(join(process.env.E2E_FOLDER ?? '', 'data'))).serviceKey
  return { apikey: serviceKey, authorization: `Bearer ${serviceKey}` }
}

/** Gives an account access to the operator pages, like `npm run tester`. */
export async function addTester({ request }: Page, email: string, ownServerKey?: string) {
  const response = await request.post('/backend/rest/v1/rpc/server_add_tester_v1', {
    headers: await serviceHeaders(ownServerKey),
    data: { p_email: email },
  })
  expect(await response.json()).toEqual({ ok: true })
}

/** Returns the last message that the backend has sent to an e-mail address or phone number. */
export async function lastMessage(
  request: APIRequestContext,
  to: string,
  ownServerKey?: string,
): Promise<{ link: string; code: string }> {
  const response = await request.get('/backend/outbox', { headers: await serviceHeaders(ownServerKey) })
  const messages: { to: string; link: string; code: string }[] = await response.json()
  const message = messages.find((candidate) => candidate.to === to)
  if (!message) throw new Error(`Nothing was sent to ${to}`)
  return message
}

/**
 * Returns the link that earlier versions sent, and that hosted backends send until the operator changes their templates.
 * It redeems itself when it is opened.
 */
export function earlierLink(link: string, type = ''): string {
  const { origin, pathname, hash } = new URL(link)
  const code = new URLSearchParams(hash.slice(1)).get('token_hash') ?? ''
  const query = new URLSearchParams({ redirect_to: origin + pathname, code, type })
  return `${origin}/backend/auth/v1/verify?${query}`
}

export async function enter(page: Page, email: string, password: string) {
  await page.getByTestId('email-input').fill(email)
  await page.getByTestId('password-input').fill(password)
  await page.getByTestId('email-submit').click()
}

/** Creates an account with the form. The guest's progress on this device is transferred to it. */
export async function signUpByForm(page: Page, email: string) {
  await page.goto('/signin')
  await page.getByRole('button', { name: 'Create an account' }).click()
  await enter(page, email, PASSWORD)
  await expect(page).toHaveURL(/\/lobby$/)
}

/** Answers the question about the public name, which all players of new accounts get once. */
export async function answerNameQuestion(page: Page, name: string) {
  await page.getByTestId('public-name-input').fill(name)
  await page.getByTestId('public-name-save').click()
  await expect(page.getByTestId('public-name')).toHaveCount(0)
  await waitForHistory(page)
}

export async function signInByForm(page: Page, email: string) {
  await page.goto('/signin')
  await enter(page, email, PASSWORD)
  await expect(page).toHaveURL(/\/lobby$/)
}

/**
 * Leaves the game for a page of the same origin on which the browser's storage can be changed. While the game is open, a
 * late response could store the player's session again.
 */
const leaveGame = (page: Page) => page.goto('/build-info.json')

/** Deletes what the browser has stored. The next page that opens finds a new browser. */
export async function clearBrowser(page: Page) {
  await leaveGame(page)
  await page.evaluate(() => localStorage.clear())
}

/** Signs the player in without the form. This takes effect on the next page that opens. */
export async function signIn(page: Page, email: string) {
  const session = firstSessions.get(email) ?? (await requestSession(page, email))
  firstSessions.delete(email)
  await leaveGame(page)
  await page.evaluate(
    (session) => localStorage.setItem(`sb-${location.hostname.split('.')[0]}-auth-token`, session),
    session,
  )
}

async function requestSession({ request }: Page, email: string): Promise<string> {
  const response = await request.post('/backend/auth/v1/token?grant_type=password', {
    data: { email, password: PASSWORD },
  })
  expect(response.ok(), await response.text()).toBe(true)
  return response.text()
}

const storedSession = (page: Page) =>
  page.evaluate(() => {
    const key = Object.keys(localStorage).find((key) => key.endsWith('-auth-token'))
    return JSON.parse(localStorage.getItem(key ?? '') ?? '{}')
  })

export const signedInEmail = async (page: Page): Promise<string | undefined> => (await storedSession(page)).user?.email

export const accessToken = async (page: Page): Promise<string> => (await storedSession(page)).access_token

/** Returns the name under which other players see the signed-in player in leaderboards. */
export async function publicName(page: Page): Promise<string> {
  const session = await storedSession(page)
  const response = await page.request.get(
    `/backend/rest/v1/profiles?select=display_name&auth_user_id=eq.${session.user.id}`,
    { headers: { authorization: `Bearer ${session.access_token}` } },
  )
  return (await response.json())[0].display_name
}
