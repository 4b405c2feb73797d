// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { normalizeDisplayName } from '../../../server/game/seating'
import { guestDisplayName } from './guestIdentity'
import { DISPLAY_NAME_MAX_LENGTH, validateDisplayName } from './validateDisplayName'

const KEY = 'velmora304.guestIdentity.v1'
/**
 * A missing record gives null instead of a parse error, so a failed save shows up as a plain
 * mismatch.
 */
const stored = () => JSON.parse(localStorage.getItem(KEY) ?? 'null')

/** Simulates a reload: only the storage is kept. */
async function freshPage() {
  // Modules keep state in memory, such as the cached device id. Dropping them makes the next
  // import start from storage alone, as a new page would.
  vi.resetModules()
  return { ...(await import('./guestIdentity')), ...(await import('./guestDeviceId')) }
}

beforeEach(() => localStorage.clear())

// A name made of blanks counts as not chosen, while a chosen one is returned with its outer
// spaces. The number is the hash of the id modulo 9999, plus 1: for "abc" the hash is 440920331,
// the remainder 4427 and the name "Guest 4428".
test.each([
  ['00000000-0000-4000-8000-000000000000', '', 'Guest 6878'],
  ['abc', '   ', 'Guest 4428'],
  ['', '', 'Guest 2897'],
  ['abc', ' Asha ', ' Asha '],
])('guest %s with the name "%s" is shown as "%s"', (guestId, displayName, shown) =>
  expect(guestDisplayName({ guestId, displayName })).toBe(shown),
)

// The second column holds the resulting name or the reason for the refusal. The last row shows
// that a lone "<" or "&" is allowed, since only a complete tag or entity is refused.
test.each([
  ['  Asha  ', 'Asha'],
  ['   ', 'Display name must not be empty'],
  ['a'.repeat(DISPLAY_NAME_MAX_LENGTH + 1), `Display name must be at most ${DISPLAY_NAME_MAX_LENGTH} characters`],
  ['a <b>c', 'Display name contains disallowed HTML characters'],
  ['salt &amp; pepper', 'Display name contains disallowed HTML characters'],
  ['a\u0007b', 'Display name contains disallowed control characters'],
  ['a < b & c', 'a < b & c'],
])('the name "%s" results in "%s"', (name, result) => {
  const validation = validateDisplayName(name)
  expect(validation.valid ? validation.sanitized : validation.reason).toBe(result)
})

test('tables show the longest allowed name in full', () => {
  const longest = 'x'.repeat(DISPLAY_NAME_MAX_LENGTH)
  // The server normalizes names separately, so its limit must not be lower than the one guests are
  // held to.
  expect(normalizeDisplayName(longest)).toBe(longest)
})

test('the guest is kept after a reload, without expired seats', async () => {
  const firstIdentity = (await freshPage()).loadOrCreateGuestIdentity()
  expect(stored()).toEqual(firstIdentity)
  const laterTime = new Date(Date.now() + 60_000).toISOString()
  // "soon" parses to NaN, which is never later than now, so that seat is dropped like the expired
  // one. The extra `seat` field has to survive the schema.
  const seats = {
    old: { expiresAt: '2020-01-01' },
    odd: { expiresAt: 'soon' },
    kept: { expiresAt: laterTime, seat: 2 },
  }
  localStorage.setItem(KEY, JSON.stringify({ ...firstIdentity, reconnectTokens: seats }))
  expect((await freshPage()).loadOrCreateGuestIdentity()).toEqual({
    ...firstIdentity,
    reconnectTokens: { kept: { expiresAt: laterTime, seat: 2 } },
  })
})

test('the guest created by a sign-out is kept after a reload', async () => {
  const { renderHook, act } = await import('@testing-library/react')
  // The hook and the storage switch are imported after this reset, so both work on the same new
  // module instances.
  await freshPage()
  const { useGuestIdentity } = await import('./useGuestIdentity')
  const { switchStorageNamespace: openPlayerShelf } = await import('../../shell/storage/storageNamespaces')
  const { result, unmount } = renderHook(() => useGuestIdentity().identity.guestId)
  const formerIdentity = result.current
  act(() => openPlayerShelf('account', true))
  act(() => openPlayerShelf(null))
  const next = result.current
  unmount()
  expect(next).not.toBe(formerIdentity)
  // A reload finds this guest only if the mounted hook has saved it, because nothing in the test
  // writes it.
  expect((await freshPage()).loadOrCreateGuestIdentity().guestId).toBe(next)
})

// In order: broken JSON, a wrong type, an id that is not a string and a missing name.
test.each(['{', '[]', '{"guestId":7,"displayName":""}', '{"guestId":"abc"}'])(
  'the invalid record %s is replaced by a new guest',
  async (text) => {
    localStorage.setItem(KEY, text)
    const guest = (await freshPage()).loadOrCreateGuestIdentity()
    expect(guest.guestId.length).toBeGreaterThan(10)
    expect(stored()).toEqual(guest)
  },
)

// Valid lengths are 16 to 128, so 15 is just too short and 128 is the longest allowed.
test.each([
  ['a'.repeat(15), false],
  ['a'.repeat(128), true],
])('a device id is kept only if its length is valid (%s)', async (id, isKept) => {
  localStorage.setItem('velmora304.guestDeviceId.v1', id)
  const { getGuestDeviceId } = await freshPage()
  const deviceId = getGuestDeviceId()
  expect(deviceId === id).toBe(isKept)
  if (!isKept) expect(deviceId).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/)
  // The first repeat is answered from memory, the second one, after a reload, from storage.
  expect(getGuestDeviceId()).toBe(deviceId)
  expect((await freshPage()).getGuestDeviceId()).toBe(deviceId)
})
