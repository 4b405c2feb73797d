/*
 * Pins down the boundaries of the rating tiers, the order and ranks of a snapshot, and the rows
 * around a player. The last test runs the sample players through the same functions, so its
 * figures depend on the rating formula and regions in `seedDemoLadder`.
 */
import { expect, test } from 'vitest'
import { OWN_ENTRY_ID, seedDemoLadder } from './demoLadder'
import { buildLadderSnapshot, ladderRankOf, ladderWindow } from './ladderSnapshot'
import { tierForRating } from './ratingTiers'

test.each([
  [Number.NaN, 'bronze_i'],
  [-100, 'bronze_i'],
  [699.99, 'bronze_i'],
  [700, 'bronze_ii'],
  [2099, 'diamond_iii'],
  [2399.5, 'master'],
  [2400, 'grandmaster'],
  [10_000, 'grandmaster'],
])('a rating of %s is in the tier %s', (rating, tier) => expect(tierForRating(rating).id).toBe(tier))

test('players never share a rank, and can be ranked within their region', () => {
  const entry = (playerId: string, rating: number, region: string) => ({
    playerId,
    displayName: playerId,
    rating,
    region,
  })
  const players = [entry('b', 1500, 'IN'), entry('a', 1500, 'EU'), entry('c', 1900, 'IN'), entry('d', 900, 'IN')]
  const world = buildLadderSnapshot(players, 'global', 'season', 7, 3)
  expect(world.entries.map((row) => `${row.rank}${row.playerId}`)).toEqual(['1c', '2a', '3b'])
  expect(world.totalEntries).toBe(4)
  // Ranks are counted after the region filter: without `a`, the order is `c`, `b`, `d`, and `b`
  // moves from third to second.
  const region = buildLadderSnapshot(players, 'regional', 'season', 7, undefined, 'IN')
  expect(ladderRankOf(region, 'b')).toBe(2)
  expect(ladderRankOf(region, 'a')).toBeUndefined()
  expect(ladderWindow(world, 'b', 2).map((row) => row.playerId)).toEqual(['a', 'b'])
  expect(ladderWindow(world, 'nobody', 2).map((row) => row.playerId)).toEqual(['c', 'a'])
})

// With 80 sample players, 46 have ratings above 1410, hence rank 47; 16 of the 27 from `IN` do,
// hence 17. Friends are not filtered, so that row equals the global one.
test.each([
  ['global', undefined, 47, 81, ['p1', 'p2', 'p3'], [44, 50]],
  ['regional', 'IN', 17, 28, ['p1', 'p4', 'p7'], [14, 20]],
  ['friends', undefined, 47, 81, ['p1', 'p2', 'p3'], [44, 50]],
] as const)('the %s sample ladder contains the player', (scope, region, rank, total, best, around) => {
  const ladder = buildLadderSnapshot(seedDemoLadder(), scope, 'daily', 7, undefined, region)
  expect([ladderRankOf(ladder, OWN_ENTRY_ID), ladder.totalEntries]).toEqual([rank, total])
  expect(ladder.entries.slice(0, 3).map(({ playerId }) => playerId)).toEqual(best)
  const window = ladderWindow(ladder, OWN_ENTRY_ID, 7)
  expect([window[0]?.rank, window.at(-1)?.rank]).toEqual(around)
  // The window is not shifted back at the end: three rows above the last player plus that player
  // make four.
  expect(ladderWindow(ladder, ladder.entries.at(-1)?.playerId ?? '', 7), 'cut short at the end').toHaveLength(4)
})
