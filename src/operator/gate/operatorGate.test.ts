/*
 * Checks `operatorGate` as a table: each row pairs a session status with a tester status and lists
 * the view expected on the four pages. The same row is then run again with a denial from the
 * backend, which must keep every page from showing its data.
 */
import { expect, test } from 'vitest'
import { type OperatorAccess, type OperatorPage, operatorGate } from './operatorGate'

/**
 * The order matters: the words in each expected string follow it. In `refused slow slow
 * signed-out`, the hub is refused, both dashboards are slow and the ads console asks for sign-in.
 */
const PAGES: OperatorPage[] = ['hub', 'kpis', 'closed-testing', 'ads']
/**
 * Only the presence of a user counts for the gate, so one field and a cast are enough.
 */
const user = { id: 'ann' } as NonNullable<OperatorAccess['auth']['user']>
type Auth = OperatorAccess['auth']['status']
type Tester = OperatorAccess['tester']['status']

test.each<[Auth, Tester, string]>([
  ['loading', 'idle', 'loading loading loading loading'],
  ['disabled', 'idle', 'refused signed-out signed-out signed-out'],
  ['anonymous', 'idle', 'refused signed-out signed-out signed-out'],
  ['timeout', 'idle', 'refused slow slow signed-out'],
  ['error', 'idle', 'refused slow slow signed-out'],
  ['authenticated', 'idle', 'loading loading loading loading'],
  ['authenticated', 'checking', 'loading loading loading loading'],
  ['authenticated', 'not_tester', 'refused refused refused refused'],
  ['authenticated', 'error', 'check-failed check-failed check-failed check-failed'],
  ['authenticated', 'timeout', 'check-failed slow slow check-failed'],
  ['authenticated', 'tester', 'tester tester tester tester'],
  // The session has just ended, but the result of the tester check is still cached.
  ['anonymous', 'tester', 'refused signed-out signed-out signed-out'],
])('with the session "%s" and the tester check "%s" the four pages show: %s', (status, checked, screens) => {
  const access: OperatorAccess = {
    auth: { status, user: status === 'authenticated' ? user : null, error: null },
    tester: { status: checked, error: null },
  }
  // Compares kinds only, so the text of a `slow` view is not covered.
  expect(PAGES.map((page) => operatorGate(page, access).kind).join(' ')).toBe(screens)
  const refusedKinds = PAGES.map((page) => operatorGate(page, { ...access, isDenied: true }).kind)
  expect(refusedKinds, 'the backend has the last word').not.toContain('tester')
})
