// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

// Each test gets new module instances, because sign-in modules keep state between calls and would
// carry it from one case to the next.
beforeEach(() => vi.resetModules())
afterEach(() => {
  vi.restoreAllMocks()
  // A sign-in that has not ended outlasts a reload, as the last test shows. Without clearing the
  // storage and the URL, the next test could begin with it.
  sessionStorage.clear()
  window.history.replaceState(null, '', '/')
})

/** Opens a page, as if it had been loaded with this URL. */
async function open(url: string) {
  // The URL must be in place before the modules are imported in reload(), since they read the
  // sign-in from it and remove it.
  window.history.replaceState(null, '', url)
  // Keeps the full address before it is cleaned, as a browser's navigation entry does.
  // startThirdPartyScripts looks for tokens in this name and not in the current URL.
  const firstEntry = { name: window.location.href } as PerformanceEntry
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([firstEntry])
  return reload()
}

/**
 * Stands for a page load at the current URL: dropping the module cache makes the imports run
 * again, while the session storage stays.
 */
async function reload() {
  vi.resetModules()
  const { readSignInParams } = await import('../../accounts/redirect/signInParams')
  const { pendingSignIn } = await import('../../accounts/redirect/pendingSignIn')
  const { startThirdPartyScripts } = await import('./thirdPartyScripts')
  return { link: readSignInParams(), pendingSignIn, startThirdPartyScripts }
}

const code = '0a1b2c3d-1111-2222-3333-444455556666'
const session = 'access_token=a.b.c&refresh_token=r&expires_in=3600&token_type=bearer'

// Each row holds the opened URL, the URL left after cleaning, the sign-in read from it and whether
// the scripts start. Rows with access_token or token_hash end in false even after a completed
// sign-in, because the first URL still shows the token. The native callback keeps its code and
// starts nothing. The invite code in the last row is no sign-in, so its URL stays whole.
test.each([
  [`/lobby?code=${code}&ref=ABCD2345`, '/lobby?ref=ABCD2345', { kind: 'provider', code }, true],
  [`/kestani29/signin?code=${code}`, '/kestani29/signin', { kind: 'confirmed' }, true],
  [`/signin#${session}&type=recovery`, '/signin', { kind: 'session', purpose: 'new-password' }, false],
  [
    `/kestani29/lobby#${session}&type=email_change`,
    '/kestani29/lobby',
    { kind: 'session', purpose: 'new-password' },
    false,
  ],
  ['/signin?ref=A#token_hash=pkce_1&type=signup&email=a+b@x.test', '/signin?ref=A', { email: 'a+b@x.test' }, false],
  ['/lobby?error=access_denied&error_description=No#error=access_denied', '/lobby', { reason: 'No' }, true],
  [`/auth/native-callback?code=${code}`, `/auth/native-callback?code=${code}`, null, false],
  ['/proof/invite-hold?code=ABC123#top', '/proof/invite-hold?code=ABC123#top', null, true],
])('%s', async (url, cleanUrl, expected, startsScripts) => {
  const { link, pendingSignIn, startThirdPartyScripts } = await open(url)
  if (expected) expect(link).toMatchObject(expected)
  else expect(link).toBeNull()
  expect(window.location.href).toBe(window.location.origin + cleanUrl)

  let completeSignIn = () => {}
  const signIn = new Promise<void>((resolve) => {
    completeSignIn = resolve
  })
  const start = vi.fn()
  const starting = startThirdPartyScripts(signIn, start)
  // Gives a start that does not wait for signIn the chance to show itself before the check.
  await Promise.resolve()
  expect(start).not.toHaveBeenCalled()
  // The pending sign-in has to end before the promise resolves, because its kind is read right
  // after the wait and must be 'none' by then.
  pendingSignIn.end()
  completeSignIn()
  await starting
  expect(start).toHaveBeenCalledTimes(startsScripts ? 1 : 0)
})

test.each([
  ['a reload while the player is asked about the account of an e-mail link', `#${session}`],
  ['a code that could not be used', `?code=${code}`],
])('%s does not start the scripts', async (_, parameters) => {
  const { startThirdPartyScripts } = await open(`/signin${parameters}`)
  const start = vi.fn()
  // Replaces the first URL with one that has no token. Only the sign-in that is still pending can
  // hold the scripts back now, as nothing here calls end().
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ name: '/signin' } as PerformanceEntry])
  await startThirdPartyScripts(Promise.resolve(), start)
  expect(start).not.toHaveBeenCalled()
})

test('a reload before the end of the sign-in does not lose it', async () => {
  await open(`/lobby?code=${code}`)
  // The first load has already taken the code out of the URL, so this link can only come from what
  // was kept across the reload.
  const { link, pendingSignIn } = await reload()
  expect(link).toEqual({ kind: 'provider', code })
  pendingSignIn.end()
  expect((await reload()).link).toBeNull()
})
