/*
 * Pins exact hash values, so that a change to the algorithm is noticed. `errorStackSignature`
 * builds on the same hash.
 */
import { expect, test } from 'vitest'
import { djb2, djb2Hash } from './djb2'

test.each([
  ['', 5381],
  ['abc', 193485963],
  ['abcdef', 246887558],
  ['react|page|trick_won|P2|1', 1838906340],
])('hash of %j', (text, expected) => {
  expect(djb2Hash(text)).toBe(expected)
})

test('the raw hash is signed and counts an emoji as two UTF-16 units', () => {
  expect(djb2('abcdef')).toBe(-246887558)
  expect(djb2('😀')).toBe(djb2('\ud83d\ude00'))
  // Works out to 7743522, which is below 2^31, so nothing wraps around here.
  expect(djb2('😀')).toBe(((5381 * 33 + 0xd83d) * 33 + 0xde00) | 0)
})
