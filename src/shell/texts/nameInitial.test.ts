/*
 * Checks that a Latin letter wins over earlier letters of another script, and that symbols alone
 * give "?".
 */
import { expect, test } from 'vitest'
import { nameInitial } from './nameInitial'

test.each([
  [' *ravi 9', 'R'],
  ['அருண்', 'அ'],
  ['නිමල් K', 'K'],
  ['🎴 ★', '?'],
  ['', '?'],
])('the initial of %j is %s', (name, initial) => {
  expect(nameInitial(name)).toBe(initial)
})
