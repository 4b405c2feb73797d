// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { playerKey, switchStorageNamespace } from '../storage/storageNamespaces'
import { readPendingReferralCode, referralErrorText, storePendingReferralCode } from './referral'

beforeEach(() => localStorage.clear())

test('a valid code is saved until the sign-in; an invalid one does not replace it', () => {
  expect(storePendingReferralCode(' abcd2345 ')).toBe(true)
  // In turn: seven characters, the excluded digit 0, the excluded letter U, and no string at all.
  for (const invalidCode of ['ABCD234', 'ABCD2340', 'ABCDEFGU', null])
    expect(storePendingReferralCode(invalidCode)).toBe(false)
  expect(readPendingReferralCode()).toBe('ABCD2345')
})

test('an invalid saved code is deleted', () => {
  const key = playerKey('velmora304.pendingReferralCode.v1')
  // Writes to the storage directly, because `storePendingReferralCode` would refuse this value.
  localStorage.setItem(key, 'O')
  expect(readPendingReferralCode()).toBeNull()
  expect(localStorage.getItem(key)).toBeNull()
})

// A message of 120 characters would stay whole; at 121 it is cut to 120 and gets an ellipsis.
test.each([
  [undefined, "Couldn't apply invite code"],
  [{ code: '42501', message: 'x' }, 'Sign-in expired — please sign in again'],
  [{ message: 'm'.repeat(121) }, `${'m'.repeat(120)}…`],
  [new Error('offline'), 'offline'],
])('%j', (error, text) => {
  expect(referralErrorText(error)).toBe(text)
})

test('another account on the device does not get the guest’s code', () => {
  storePendingReferralCode('ABCD2345')
  // Ana's namespace has its own key, so the guest's code is hidden there but not lost.
  switchStorageNamespace('ana')
  expect(readPendingReferralCode()).toBeNull()
  switchStorageNamespace(null)
  expect(readPendingReferralCode()).toBe('ABCD2345')
  // With `true` the new account takes over the guest's data: the code is readable here and gone
  // from the guest's namespace afterwards.
  switchStorageNamespace('made by the guest', true)
  expect(readPendingReferralCode()).toBe('ABCD2345')
  switchStorageNamespace(null)
  expect(readPendingReferralCode()).toBeNull()
})
