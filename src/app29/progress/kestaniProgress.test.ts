/*
 * Checks the step scale at its limits and the level derived from it.
 */
import { expect, test } from 'vitest'
import { getCareerStats } from '../../accounts/career/careerStats'
import { kestaniProfileLevel, kestaniXp, stepProgressOf } from './kestaniProgress'

// With 214 points, 100 pay for the first step and 114 of 115 remain, which is 99 %. One point
// below tier 30, rounding already gives 100 %.
test.each([
  [-5, 0, 0, 100, 0],
  [0, 0, 0, 100, 0],
  [100, 1, 0, 115, 0],
  [214, 1, 114, 115, 99],
  [330, 2, 115, 132, 87],
  [43_476, 29, 5757, 5758, 100],
  [43_477, 30, 0, 6621, 0],
  [99_999, 30, 56_522, 6621, 100],
])('%d experience points reach tier %d of the season', (xp, steps, gainedXp, nextCost, percent) =>
  expect(stepProgressOf(xp, 30)).toEqual({ steps, gainedXp, nextCost, percent }),
)

test('the level depends on what the account knows, not on counters that exist on one device only', () => {
  const stats = {
    ...getCareerStats('kestani29'),
    matchesPlayed: 3,
    matchesWon: 1,
    handsPlayed: 12,
    handsWon: 0,
    perfectBids: 9,
    tricksWon: 40,
    royalMatches: 9,
  }
  // 50·3 + 100·1 + 7·12 = 334. Two steps cost 215, and 119 of 132 points are 90 %.
  expect(kestaniXp(stats)).toBe(334)
  expect(kestaniProfileLevel(stats)).toMatchObject({ level: 3, percent: 90 })
  expect(kestaniProfileLevel({ ...stats, matchesWon: 10_000_000 })).toMatchObject({ level: 100 })
})
