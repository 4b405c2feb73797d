/*
 * Checks the catalogue's arithmetic and its test for paid bundles.
 */
import { expect, it } from 'vitest'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { affordableEntries, COIN_BUNDLES, compactCoinAmount, isPaidBundle, UTILITY_TILES } from './storeCatalogue'

// One coin short of a fee buys no further entry, and negative or non-finite balances count as
// none.
it.each([
  [0, 0],
  [CUP_ENTRY_COINS - 1, 0],
  [CUP_ENTRY_COINS, 1],
  [3 * CUP_ENTRY_COINS - 1, 2],
  [-500, 0],
  [Number.POSITIVE_INFINITY, 0],
  [Number.NaN, 0],
])('%d coins are enough for %d entries', (coins, entries) => expect(affordableEntries(coins)).toBe(entries))

// Guards the check for the key's presence: testing the price's truth would fail at zero.
it('a bundle with a price is a paid one, even if the price is zero', () => {
  expect([{ ...COIN_BUNDLES[0], priceUsdCents: 0 }, ...UTILITY_TILES].map(isPaidBundle)).toEqual([true, false, false])
})

// 1250 is 12.5 hundreds, which round up to 13 and give 1.3k.
it.each([
  [999, '999'],
  [1000, '1k'],
  [1250, '1.3k'],
  [1500, '1.5k'],
  [1_000_000, '1000k'],
])('formats %d as %s', (amount, text) => expect(compactCoinAmount(amount)).toBe(text))
