// @vitest-environment happy-dom
import * as v from 'valibot'
import { beforeEach, expect, test, vi } from 'vitest'

/** Each visit loads the page anew; what it leaves is in storage only. */
async function visit() {
  vi.resetModules()
  const { createLocalRecord } = await import('../../shell/storage/localRecord')
  const { noteSignUp, openRecordsOf } = await import('./openRecordsOf')
  const schema = v.object({ won: v.number() })
  const initial = () => ({ won: 0 })
  const career = createLocalRecord({ key: 'career', schema, initial })
  const sound = createLocalRecord({ key: 'sound', schema, initial, of: 'device' })
  return { career, sound, noteSignUp, openRecordsOf, won: () => career.read().won }
}

const ana = { id: 'ana', email: 'ana@example.com', app_metadata: { provider: 'email' } }
const ben = { id: 'ben', email: 'ben@example.com', app_metadata: { provider: 'email' } }
const madeAt = '2026-01-01T10:00:00Z'

beforeEach(() => localStorage.clear())

test('an account made from the guest takes over what the guest has, and the next guest begins anew', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.sound.write({ won: 1 })
  const heard = vi.fn()
  page.career.subscribe(heard)
  page.noteSignUp(' Ana@example.com')
  page.openRecordsOf(ana)
  expect(page.won()).toBe(4)
  page.openRecordsOf(null)
  expect([page.won(), page.sound.read().won, heard.mock.calls.length]).toEqual([0, 1, 1])

  page.noteSignUp(ben.email)
  page.openRecordsOf(ben)
  page.career.write({ won: 9 })
  const later = await visit()
  expect(later.won()).toBe(9)
  later.openRecordsOf(ana)
  expect(later.won()).toBe(4)
})

test('an account from elsewhere leaves the guest alone, and finds its own again', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.openRecordsOf(ana)
  expect(page.won()).toBe(0)
  page.career.write({ won: 7 })
  page.openRecordsOf(null)
  expect(page.won()).toBe(4)
  page.openRecordsOf(ana)
  expect(page.won()).toBe(7)
})

test.each([
  ['2026-01-01T10:02:00Z', 4],
  ['2026-01-03T10:02:00Z', 0],
])('a provider’s account that signs in at %s finds %i wins of the guest', async (last_sign_in_at, won) => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.openRecordsOf({ id: 'gita', created_at: madeAt, last_sign_in_at, app_metadata: { provider: 'google' } })
  expect(page.won()).toBe(won)
})

test('what lay on the device before anybody asked whose it is belongs to the player who is signed in there', async () => {
  localStorage.setItem('career', '{"won":6}')
  localStorage.setItem('sb-here-auth-token', '{}')
  const page = await visit()
  page.openRecordsOf(ana)
  expect(page.won()).toBe(6)
  page.openRecordsOf(null)
  expect(page.won()).toBe(0)
  page.career.write({ won: 2 })
  page.openRecordsOf(ben)
  expect(page.won(), 'somebody who signs in later').toBe(0)
})

test('two tabs that hear of a new account at the same time agree whose things are whose', async () => {
  const first = await visit()
  first.openRecordsOf(null)
  first.career.write({ won: 4 })
  const second = await visit()
  first.noteSignUp(ana.email)
  const before = localStorage.getItem('velmora304.players.v1') ?? ''
  first.openRecordsOf(ana)
  const after = localStorage.getItem('velmora304.players.v1')
  // The other tab may still read what stood there a moment ago.
  localStorage.setItem('velmora304.players.v1', before)
  second.openRecordsOf(ana)
  expect([localStorage.getItem('velmora304.players.v1'), second.won()]).toEqual([after, 4])
})

test('a device that stores nothing still keeps two players apart while the page is open', async () => {
  vi.stubGlobal('localStorage', undefined)
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.openRecordsOf(ana)
  expect(page.won()).toBe(0)
  vi.unstubAllGlobals()
})
