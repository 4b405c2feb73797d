// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'

/** Loads the modules again, as after a page reload. */
async function openPage() {
  vi.resetModules()
  const { switchStorageNamespace } = await import('../../shell/storage/storageNamespaces')
  return { switchStorageNamespace, ...(await import('./onboardingRecord')) }
}
beforeEach(() => localStorage.clear())

it('leads each new player of a device through the onboarding, and keeps what a guest has earned', async () => {
  const page = await openPage()
  const status = () => [page.onboardingRedirect('/lobby'), page.isOnboardingGraduate()]
  const [NEW, GRADUATE, DONE] = [
    ['/onboarding', false],
    [null, true],
    [null, false],
  ]
  page.markOnboardingGraduate()
  page.switchStorageNamespace('ben')
  expect(status(), 'somebody else signs in').toEqual(NEW)
  page.switchStorageNamespace(null)
  expect(status()).toEqual(GRADUATE)
  page.markOnboardingCompleted()
  page.switchStorageNamespace('ana', true)
  expect(status(), 'the guest signs up').toEqual(DONE)
  page.switchStorageNamespace(null)
  expect(status(), 'the next guest').toEqual(NEW)
})

it('an account of a player who is probably not new is led to the onboarding only once the backend reports the opposite', async () => {
  const page = await openPage()
  const signIn = (name: string, created_at: string) => {
    const user = { id: name, created_at, last_sign_in_at: '2026-12-31T12:00:00Z' }
    localStorage.setItem('sb-localhost-auth-token', JSON.stringify({ user }))
    page.switchStorageNamespace(name)
  }
  signIn('ben', '2026-06-01T12:00:00Z')
  expect([page.isOnboardingDone(), page.onboardingRedirect('/lobby')]).toEqual([false, null])
  page.writeOnboardingRecord(page.readOnboardingRecord())
  expect(page.onboardingRedirect('/lobby')).toBe('/onboarding')
  signIn('cleo', '2026-12-31T11:58:00Z')
  expect(page.onboardingRedirect('/lobby'), 'a new account').toBe('/onboarding')
  page.switchStorageNamespace(null)
  page.markOnboardingSkipped()
  signIn('dan', '2026-12-31T11:58:00Z')
  expect(page.onboardingRedirect('/lobby'), 'a new account where a guest has played').toBeNull()
})

it('a player whose session expires does not repeat the onboarding as a guest', async () => {
  const page = await openPage()
  const { fetchWithTokenRenewal } = await import('../../shell/backend/sessionEvents')
  page.markOnboardingCompleted()
  page.switchStorageNamespace('ana', true)
  const renewal = JSON.stringify({ refresh_token: 'expired' })
  localStorage.setItem('sb-localhost-auth-token', renewal)
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 400 }))
  await fetchWithTokenRenewal(async () => undefined)('/auth/v1/token?grant_type=refresh_token', { body: renewal })
  vi.unstubAllGlobals()
  page.switchStorageNamespace(null)
  expect(page.onboardingRedirect('/lobby')).toBeNull()
})

it('players who were on the device before each had a record of their own do not repeat the onboarding', async () => {
  const players = { guest: '~2', accounts: { ana: '', ben: '~1' }, count: 2, here: 'ben' }
  localStorage.setItem('velmora304.players.v1', JSON.stringify(players))
  localStorage.setItem('velmora304.onboarding.v1', '{"completed":true}')
  await openPage()
  const page = await openPage()
  const isDone = (player: string | null) => {
    page.switchStorageNamespace(player)
    return page.isOnboardingDone()
  }
  expect(['ana', 'ben', null, 'eve'].map(isDone)).toEqual([true, true, true, false])
})
