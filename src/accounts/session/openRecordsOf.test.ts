// @vitest-environment happy-dom
import * as v from 'valibot'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { AuthUser } from './authUser'

/** Each visit loads the page anew; what it leaves is in storage only. */
async function visit() {
  // Has to precede the imports: it drops module state, such as whether somebody was signed in at
  // the start, which a real reload would also lose.
  vi.resetModules()
  const { createLocalRecord } = await import('../../shell/storage/localRecord')
  const { openRecordsOf } = await import('./openRecordsOf')
  const { detailsFromGuest, noteSignUp, untoldDetails } = await import('./signUp')
  const schema = v.object({ won: v.number() })
  const initial = () => ({ won: 0 })
  const career = createLocalRecord({ key: 'career', schema, initial })
  // A record of the device is shared by its players, so it keeps its value when the player
  // changes.
  const sound = createLocalRecord({ key: 'sound', schema, initial, of: 'device' })
  /** As the backend gives it back: what the guest told the account is part of it. */
  const signUp = (user: AuthUser): AuthUser => ({ ...user, user_metadata: { ...detailsFromGuest() } })
  return { career, sound, signUp, noteSignUp, untoldDetails, openRecordsOf, won: () => career.read().won }
}

const ana: AuthUser = { id: 'ana', email: 'ana@example.com', app_metadata: { provider: 'email' } }
const ben: AuthUser = { id: 'ben', email: 'ben@example.com', app_metadata: { provider: 'email' } }

beforeEach(() => localStorage.clear())

test('an account made from the guest takes over what the guest has, and the next guest begins anew', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.sound.write({ won: 1 })
  const heard = vi.fn()
  page.career.subscribe(heard)
  page.openRecordsOf(page.signUp(ana))
  expect(page.won()).toBe(4)
  page.openRecordsOf(null)
  // One call for two switches: the career stays at 4 when Ana takes it over, and changes only when
  // the guest starts again at 0.
  expect([page.won(), page.sound.read().won, heard.mock.calls.length]).toEqual([0, 1, 1])

  page.openRecordsOf(page.signUp(ben))
  page.career.write({ won: 9 })
  const later = await visit()
  // Read before any call of `openRecordsOf`: a new visit starts with the records of the player who
  // was last here.
  expect(later.won()).toBe(9)
  later.openRecordsOf(ana)
  // This time Ana comes without the guest's details. The device itself remembers which records
  // became hers.
  expect(later.won()).toBe(4)
})

test('an account from elsewhere leaves the guest alone, and finds its own again', async () => {
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  // Ana has no details from this guest here, so she starts at 0 and the guest's 4 wins stay where
  // they are.
  page.openRecordsOf(ana)
  expect(page.won()).toBe(0)
  page.career.write({ won: 7 })
  page.openRecordsOf(null)
  expect(page.won()).toBe(4)
  page.openRecordsOf(ana)
  expect(page.won()).toBe(7)
})

const DAY_MS = 86_400_000
const at = (ms: number) => new Date(ms).toISOString()

describe('an account by phone or provider', () => {
  // What the finished account says about itself, while `ways` is what the device notes when the
  // sign-up begins. The phone numbers differ in spelling and still have to match.
  const madeBy = { phone: { phone: '94771234567' }, provider: { app_metadata: { provider: 'google' } } }
  const ways = { phone: { phone: '+94 77 123 4567' }, provider: { provider: 'google' } }
  const kinds = ['phone', 'provider'] as const
  /** A guest with 4 wins, whose device has another clock than the server. */
  async function guestAt(now: number) {
    // Only Date is faked. Real timers keep running, so the dynamic imports of the visit are not
    // held up.
    vi.useFakeTimers({ now, toFake: ['Date'] })
    const page = await visit()
    page.openRecordsOf(null)
    page.career.write({ won: 4 })
    return page
  }
  const serverTime = Date.parse('2026-01-01T10:00:00Z')
  afterEach(() => void vi.useRealTimers())

  test.each(kinds)('takes over the guest who began to make it, also a day later: %s', async (kind) => {
    // The device's clock is 20 minutes ahead. By the server's clock the account is created 500 ms
    // after the first note, so comparing the two clocks directly would make it look older than the
    // note.
    const page = await guestAt(serverTime + 20 * 60_000)
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(DAY_MS)
    // The account was created almost a day before this second note. It belongs to the guest only
    // if the first note still counts as the beginning.
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(30_000)
    const user = { id: 'gita', ...madeBy[kind], created_at: at(serverTime + 500) }
    page.openRecordsOf({ ...user, last_sign_in_at: at(serverTime + DAY_MS + 29_000) })
    expect(page.won()).toBe(4)
    // The account does not name its guest yet, so the details still have to be sent. Once its
    // metadata contains them, nothing is left to tell.
    const told = page.untoldDetails(user)
    expect(told).toEqual({ guest: expect.any(String) })
    expect(page.untoldDetails({ ...user, user_metadata: { ...told } })).toBeNull()
  })

  test.each(kinds)('leaves the guest of another device alone, however young it is: %s', async (kind) => {
    const page = await guestAt(serverTime)
    page.noteSignUp(ways[kind])
    vi.advanceTimersByTime(30_000)
    // Created 10 seconds before the guest's note, so the account already existed when this guest
    // began.
    const user = { id: 'gita', ...madeBy[kind], created_at: at(serverTime - 10_000) }
    page.openRecordsOf({ ...user, last_sign_in_at: at(serverTime + 29_900) })
    expect([page.won(), page.untoldDetails(user)]).toEqual([0, null])
  })

  test('that another guest has made meanwhile is that guest’s', async () => {
    const page = await guestAt(serverTime)
    page.noteSignUp(ways.provider)
    vi.advanceTimersByTime(DAY_MS)
    // By time alone the account would fit, being created a minute after the note. The guest named
    // in its metadata decides against it.
    const user = { id: 'gita', ...madeBy.provider, created_at: at(serverTime + 60_000) }
    const user_metadata = { guest: 'somebody on the phone' }
    page.openRecordsOf({ ...user, user_metadata, last_sign_in_at: at(serverTime + DAY_MS) })
    expect(page.won()).toBe(0)
  })
})

test('what lay on the device before anybody asked whose it is belongs to the player who is signed in there', async () => {
  localStorage.setItem('career', '{"won":6}')
  // The key has the form of a stored session's key. It must exist before the visit, because the
  // module checks for a session only once, when it loads.
  localStorage.setItem('sb-here-auth-token', '{}')
  const page = await visit()
  page.openRecordsOf(ana)
  expect(page.won()).toBe(6)
  page.openRecordsOf(null)
  expect(page.won()).toBe(0)
  page.career.write({ won: 2 })
  // The takeover of old records is used up by the first switch, so Ben gets neither Ana's 6 wins
  // nor the guest's 2.
  page.openRecordsOf(ben)
  expect(page.won(), 'somebody who signs in later').toBe(0)
})

test('two tabs that hear of a new account at the same time agree whose things are whose', async () => {
  const first = await visit()
  first.openRecordsOf(null)
  first.career.write({ won: 4 })
  // Its modules are loaded separately, so the two tabs share nothing but the storage.
  const second = await visit()
  const newAna = first.signUp(ana)
  const before = localStorage.getItem('velmora304.players.v1') ?? ''
  first.openRecordsOf(newAna)
  const after = localStorage.getItem('velmora304.players.v1')
  // The other tab may still read what stood there a moment ago.
  localStorage.setItem('velmora304.players.v1', before)
  second.openRecordsOf(newAna)
  // The second tab decides from the outdated entry and still has to write exactly the same text. A
  // random or time-based value in it would separate the tabs.
  expect([localStorage.getItem('velmora304.players.v1'), second.won()]).toEqual([after, 4])
})

test('a device that stores nothing still keeps two players apart while the page is open', async () => {
  // Has to come before the visit, because the modules look for a stored session while they load.
  vi.stubGlobal('localStorage', undefined)
  const page = await visit()
  page.openRecordsOf(null)
  page.career.write({ won: 4 })
  page.openRecordsOf(ana)
  expect(page.won()).toBe(0)
  vi.unstubAllGlobals()
})
