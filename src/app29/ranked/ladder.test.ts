/*
 * Checks which division a row of statistics leads to: the match threshold, the lower bounds and
 * the clamp at 0.
 */
import { expect, test } from 'vitest'
import { kestaniRankOf } from './ladder'

// 25.6 − 3 × 6 = 7.6 stays bronze, which shows that the rating is not rounded up to 8; 10 − 3 × 9
// = −17 counts as 0.
test.each([
  [4, 25, 1, 'placement'],
  [5, 25, 6, 'bronze'],
  [5, 25.6, 6, 'bronze'],
  [5, 8, 0, 'silver'],
  [5, 14, 0, 'gold'],
  [5, 20, 0, 'sapphire'],
  [5, 26, 0, 'ruby'],
  [5, 32, 0, 'master'],
  [5, 10, 9, 'bronze'],
])('%d matches with a skill of %d ± %d give the division %s', (total_matches, rating_mu, rating_sigma, place) => {
  const rank = kestaniRankOf({ total_matches, total_wins: 1, rating_mu, rating_sigma })
  expect(rank.kind === 'placed' ? rank.division : rank.kind).toBe(place)
})
