// @vitest-environment happy-dom
import * as v from 'valibot'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { newGuestIdentity, saveGuestIdentity } from '../guest/guestIdentity'
import type { AuthUser } from './authUser'

/** Simulates a reload: only the storage is kept. */
async function visit() {
  vi.resetModules()
  const { createLocalRecord } = await import('../../shell/storage/localRecord')
  const { switchPlayerRecords: openRecordsOf } = await import('./switchPlayerRecords')
  const {
    guestDetails: detailsFromGuest,
    saveSignUpStart: noteSignUp,
    unsavedGuestDetails: untoldDetails,
  } = await import('./signUp')
  const schema = v.object({ won: v.number() })
  const initial = () => ({ won: 0 })
  const career = createLocalRecord({ key: 'career', schema, initial })
  const sound = createLocalRecord({ key: 'sound', schema, initial, owner: 'device' })
  /** Returns the user as the backend does after the sign-up, including the guest's details. */
  const signUp = (user: AuthUser): AuthUser => ({ ...user, user_metadata: { ...detailsFromGuest() } })
  return { career, sound, signUp, noteSignUp, untoldDetails, openRecordsOf, won: () => career.read().won }
}

const ana: AuthUser = { id: 'ana', email: 'ana@example.com', app_metadata: { provider: 'email' } }
const ben: AuthUser = { id: 'ben', email: 'ben@example.com', app_metadata: { provider: 'email' } }

const storeSession = (user: AuthUser) => localStorage.setItem('sb-here-auth-token', JSON.stringify({ user }))

beforeEach(() => localStorage.clear())

test('an account created by the guest takes over the guest’s records, and the next guest has none', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.sound.write({ won: 1 })
  const onChange = vi.fn()
  page.career.subscribe(onChange)
  page.openRecordsOf(page.signUp(ana))
  expect(page.won()).toBe(4)
  page.openRecordsOf(null)
  expect([page.won(), page.sound.read().won, onChange.mock.calls.length]).toEqual([0, 1, 1])

  page.openRecordsOf(page.signUp(ben))
  page.career.write({ won: 9 })
  const laterVisit = await visit()
  expect(laterVisit.won()).toBe(9)
  laterVisit.openRecordsOf(ana)
  expect(laterVisit.won()).toBe(4)
})

test('an existing account does not take over the guest’s records, and finds its own again', async () => {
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
  ['somebody else did so first', { user_metadata: { guest: 'other' } }],
  ['Google confirms the address', { app_metadata: { provider: 'google' } }],
  ['a new password has removed the data of the sign-up', { user_metadata: {} }],
])('the guest who signs up with an address gets its account, also if %s', async (_case, user) => {
  const times = { created_at: '2026-01-01', email_confirmed_at: '2026-01-02', last_sign_in_at: '2026-01-02' }
  const details = { ...user, ...times }
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.noteSignUp({ email: 'Ana@example.com' })
  page.openRecordsOf({ ...ben, ...details })
  expect(page.won()).toBe(0)
  page.openRecordsOf({ ...ana, ...details })
  expect(page.won()).toBe(4)
})

test('an account that others could use before does not take over the records of a guest who tries to sign up again', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.noteSignUp({ email: 'ana@example.com' })
  page.openRecordsOf({ ...ana, email_confirmed_at: '2026-01-01', last_sign_in_at: '2026-01-02' })
  expect(page.won()).toBe(0)
})

test('a name that was chosen on another device stays when the guest who signed up signs in', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  saveGuestIdentity({ ...newGuestIdentity(), displayName: 'Lap' })
  page.noteSignUp({ email: 'ana@example.com' })
  const guest = expect.any(String)
  expect(page.untoldDetails(ana)).toEqual({ guest, name: 'Lap', display_name: 'Lap', chosen_name: 'Lap' })
  expect(page.untoldDetails({ ...ana, user_metadata: { chosen_name: 'Queen of Galle' } })).toEqual({ guest })
})

const DAY_MS = 86_400_000
const isoTime = (ms: number) => new Date(ms).toISOString()

describe('an account created by phone or provider', () => {
  const madeBy = { phone: { phone: '94771234567' }, provider: { app_metadata: { provider: 'google' } } }
  const ways = { phone: { phone: '+94 77 123 4567' }, provider: { provider: 'google' } }
  const kinds = ['phone', 'provider'] as const
  /** A guest with 4 wins, on a device whose clock differs from the server's. */
  async function guestAt(now: number) {
    vi.useFakeTimers({ now, toFake: ['Date'] })
    const page = await visit()
    page.openRecordsOf(null)
    page.career.write({ won: 4 })
    return page
  }
  const serverTime = Date.parse('2026-01-01T10:00:00Z')
  afterEach(() => void vi.useRealTimers())

  test.each(kinds)('takes over the records of the guest who started the sign-up: %s', async (kind) => {
    const page = await guestAt(serverTime + 20 * 60_000)
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(DAY_MS)
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(30_000)
    const user = { id: 'gita', ...madeBy[kind], created_at: isoTime(serverTime + 500) }
    page.openRecordsOf({ ...user, last_sign_in_at: isoTime(serverTime + DAY_MS + 29_000) })
    expect(page.won()).toBe(4)
    const changedDetails = page.untoldDetails(user)
    expect(changedDetails).toEqual({ guest: expect.any(String) })
    expect(page.untoldDetails({ ...user, user_metadata: { ...changedDetails } })).toBeNull()
  })

  test.each(kinds)('leaves the guest’s records alone if created elsewhere: %s', async (kind) => {
    const page = await guestAt(serverTime)
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(30_000)
    const user = { id: 'gita', ...madeBy[kind], created_at: isoTime(serverTime - 10_000) }
    page.openRecordsOf({ ...user, last_sign_in_at: isoTime(serverTime + 29_900) })
    expect([page.won(), page.untoldDetails(user)]).toEqual([0, null])
  })

  test.each([
    ['takes over the guest’s records if nobody had confirmed its address before', 'provider', 1000, 4],
    ['leaves the guest’s records alone if its address was confirmed before', 'provider', -10_000, 0],
    ['leaves the guest’s records alone if it got an address only now', 'phone', 1000, 0],
  ] as const)('created a day ago: %s', async (_case, kind, confirmedAfter, won) => {
    const page = await guestAt(serverTime)
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(30_000)
    page.openRecordsOf({
      ...{ id: 'gita', email: 'gita@example.com', ...madeBy[kind] },
      created_at: isoTime(serverTime - DAY_MS),
      email_confirmed_at: isoTime(serverTime + confirmedAfter),
      last_sign_in_at: isoTime(serverTime + 29_900),
    })
    expect(page.won()).toBe(won)
  })

  test('leaves the guest’s records alone if created by another guest', async () => {
    const page = await guestAt(serverTime)
    page.noteSignUp(ways.provider)
    vi.advanceTimersByTime(DAY_MS)
    const user = { id: 'gita', ...madeBy.provider, created_at: isoTime(serverTime + 60_000) }
    const user_metadata = { guest: 'somebody on the phone' }
    page.openRecordsOf({ ...user, user_metadata, last_sign_in_at: isoTime(serverTime + DAY_MS) })
    expect(page.won()).toBe(0)
  })
})

test('records of older versions belong to the player who is signed in on the device', async () => {
  localStorage.setItem('career', '{"won":6}')
  storeSession(ana)
  const page = await visit()
  page.openRecordsOf(ana)
  expect(page.won()).toBe(6)
  page.openRecordsOf(null)
  expect(page.won()).toBe(0)
  page.career.write({ won: 2 })
  page.openRecordsOf(ben)
  expect(page.won(), 'a player who signs in later').toBe(0)
})

test('a second person’s account does not take over the guest’s records, although somebody is signed in', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.openRecordsOf(ana)
  storeSession(ana)
  const laterVisit = await visit()
  // An e-mail link signs in with another account.
  laterVisit.openRecordsOf(ben)
  expect(laterVisit.won()).toBe(0)
  laterVisit.openRecordsOf(null)
  expect(laterVisit.won()).toBe(4)
})

test('an account that signed in just before a reload does not take over the guest’s records', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  storeSession(ana)
  const laterVisit = await visit()
  laterVisit.openRecordsOf(ana)
  expect(laterVisit.won()).toBe(0)
})

test('two tabs that open a new account at the same time use the same records', async () => {
  const firstVisit = await visit()
  firstVisit.openRecordsOf(null)
  firstVisit.career.write({ won: 4 })
  const second = await visit()
  const newAna = firstVisit.signUp(ana)
  const before = localStorage.getItem('velmora304.players.v1') ?? ''
  firstVisit.openRecordsOf(newAna)
  const after = localStorage.getItem('velmora304.players.v1')
  // The second tab may still read the previous value.
  localStorage.setItem('velmora304.players.v1', before)
  second.openRecordsOf(newAna)
  expect([localStorage.getItem('velmora304.players.v1'), second.won()]).toEqual([after, 4])
})

test('without storage, two players’ records are still separate until the page is closed', async () => {
  vi.stubGlobal('localStorage', undefined)
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.openRecordsOf(ana)
  expect(page.won()).toBe(0)
  vi.unstubAllGlobals()
})
