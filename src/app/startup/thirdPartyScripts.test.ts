// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { endSignInRedirect, readSignInRedirect } from '../../accounts/session/signInRedirect'
import { startThirdPartyScripts } from './thirdPartyScripts'

afterEach(() => {
  endSignInRedirect()
  vi.restoreAllMocks()
  window.history.replaceState(null, '', '/')
})

const code = '0a1b2c3d-1111-2222-3333-444455556666'
const session = 'access_token=a.b.c&refresh_token=r&expires_in=3600&token_type=bearer'

test.each([
  [`/lobby?code=${code}&ref=ABCD2345`, '/lobby?ref=ABCD2345', { kind: 'code', code }, true],
  [`/signin#${session}&type=recovery`, '/signin', { kind: 'session', isNewPassword: true }, false],
  [`/kestani29/lobby#${session}&type=email_change`, '/kestani29/lobby', { kind: 'session' }, false],
  ['/signin?token_hash=pkce_123&type=email', '/signin?type=email', { kind: 'error' }, false],
  ['/lobby?error=access_denied&error_description=No#error=access_denied', '/lobby', { reason: 'No' }, true],
  [`/auth/native-callback?code=${code}`, `/auth/native-callback?code=${code}`, null, false],
  ['/proof/invite-hold?code=ABC123#top', '/proof/invite-hold?code=ABC123#top', null, true],
])('%s', async (url, cleanUrl, redirect, startsScripts) => {
  window.history.replaceState(null, '', url)
  const firstEntry = { name: window.location.href } as PerformanceEntry
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([firstEntry])
  const result = readSignInRedirect()
  if (redirect) expect(result).toMatchObject(redirect)
  else expect(result).toBeNull()
  expect(window.location.href).toBe(window.location.origin + cleanUrl)

  let completeSignIn = () => {}
  const signIn = new Promise<void>((resolve) => {
    completeSignIn = resolve
  })
  const start = vi.fn()
  const starting = startThirdPartyScripts(signIn, start)
  await Promise.resolve()
  expect(start).not.toHaveBeenCalled()
  endSignInRedirect()
  completeSignIn()
  await starting
  expect(start).toHaveBeenCalledTimes(startsScripts ? 1 : 0)
})

test.each([
  ['a reload while the player is asked about the account of an e-mail link', `#${session}`],
  ['a code that could not be used', `?code=${code}`],
])('%s does not start the scripts', async (_, parameters) => {
  window.history.replaceState(null, '', `/signin${parameters}`)
  readSignInRedirect()
  const start = vi.fn()
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ name: '/signin' } as PerformanceEntry])
  await startThirdPartyScripts(Promise.resolve(), start)
  expect(start).not.toHaveBeenCalled()
})

test('a reload before the end of the sign-in does not lose it', async () => {
  window.history.replaceState(null, '', `/lobby?code=${code}`)
  readSignInRedirect()
  vi.resetModules()
  const reloadedPage = await import('../../accounts/session/signInRedirect')
  expect(reloadedPage.readSignInRedirect()).toEqual({ kind: 'code', code })
  reloadedPage.endSignInRedirect()
  expect(reloadedPage.readSignInRedirect()).toBeNull()
})
