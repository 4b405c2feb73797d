/*
 * Checks the ranked ladder from a finished match to the values that players see. The first test
 * runs the real calls against a test backend: one client earns a rank, and a second client without
 * a player reads the public results. The other tests give fixed responses or numbers to the
 * service, division and countdown functions, so their results do not depend on ladder data.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../../../server/backend/startTestBackend'
import { divisionForRating, divisionProgress, nextDivision, rankPositionLabel, winRatePercent } from './rankedDivisions'
import { getActiveRankedSeason, getMyRank, getRankedLeaderboard, type RankedClient } from './rankedService'
import { seasonCountdown } from './seasonCountdown'

let backend: TestBackend
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  backend = await startTestBackend()
})
afterAll(() => backend.close())

test('a won match puts the player on the public ladder', async () => {
  const { client, id } = await backend.newPlayer('ann')
  const visitor = backend.newClient()
  // Nobody may be ranked at this point, because the checks below expect rank 1 of 1.
  expect([await getMyRank(client), await getMyRank(visitor), await getRankedLeaderboard(100, visitor)]).toEqual([
    null,
    null,
    [],
  ])
  const match = { p_match_id: crypto.randomUUID() }
  const result = { p_mode: 'quickplay', p_outcome: 'win', p_match_type: 'completed', p_hands_played: 7 }
  // The next call passes only the match id, so the mode and the outcome reach the backend here,
  // and this call must come first.
  await client.rpc('grant_match_reward_v1', { ...match, ...result })
  await client.rpc('record_player_stats_v1', match)

  // The start rating of 1000 plus 20 points for the win gives 1020, which is below the Bronze
  // limit of 1199.
  const rank = { rating: 1020, ratingPeak: 1020, gamesPlayed: 1, gamesWon: 1, rank: 1, winRatePct: 100 }
  expect(await getMyRank(client)).toMatchObject({ ...rank, totalRanked: 1, division: { id: 'Bronze' } })
  // The limit of 0 is raised to 1 before the request, so one row is still returned.
  expect(await getRankedLeaderboard(0, visitor)).toMatchObject([{ ...rank, userId: id, displayName: 'Ann' }])
  const season = await getActiveRankedSeason(visitor)
  expect(season).toMatchObject({ displayName: 'Season 1', isActive: true, subtitle: null })
  // Days are rounded down and part of the season may have passed, so the check leaves room below
  // the 90 days of `LADDER_RULES`.
  expect(seasonCountdown(season?.endsAt ?? '').days).toBeGreaterThan(80)
})

test.each([
  [{ data: null, error: { message: 'NetworkError when attempting to fetch resource.' } }, 'network_error'],
  [{ data: null, error: { message: 'permission denied', code: '42501' } }, 'unknown'],
])('the response %j gives the error %s', async (result, code) => {
  // Only `rpc` is replaced, so the fixed response still goes through the real parsing and error
  // handling.
  const client = Object.assign(backend.newClient(), { rpc: () => Promise.resolve(result) }) satisfies RankedClient
  await expect(getMyRank(client)).rejects.toMatchObject({
    name: 'RankServiceError',
    code,
    message: result.error.message,
  })
})

// Ratings are rounded down first: 1199.99 counts as 1199 and gives (1199 - 0) / 1200. Without that
// step it would fall between the limits of Bronze and Silver. `NaN` counts as 0, and -1 matches no
// division, so it falls back to Bronze with progress limited to 0.
test.each([
  [Number.NaN, 'Bronze', 0, 'Silver'],
  [-1, 'Bronze', 0, 'Silver'],
  [600, 'Bronze', 0.5, 'Silver'],
  [1199.99, 'Bronze', 1199 / 1200, 'Silver'],
  [1200, 'Silver', 0, 'Gold'],
  [1499, 'Silver', 299 / 300, 'Gold'],
  [1899, 'Gold', 399 / 400, 'Diamond'],
  [1900, 'Diamond', 0, 'Master'],
  [2300, 'Master', 1, undefined],
])('a rating of %s is in division %s, with progress %s to %s', (rating, id, progress, next) => {
  expect(divisionForRating(rating).id).toBe(id)
  expect(divisionProgress(rating)).toBeCloseTo(progress)
  expect(nextDivision(id)?.id).toBe(next)
})

test('formats ratings, win rates and countdowns', () => {
  // For 2 wins in 3 matches, 2000 / 3 is rounded to 667 and then divided by 10, which keeps one
  // decimal.
  expect([winRatePercent(0, 0), winRatePercent(3, 2), winRatePercent(8, 1)]).toEqual([null, 66.7, 12.5])
  expect([rankPositionLabel(5, 0), rankPositionLabel(5, 120)]).toEqual(['Rank #5', 'Rank #5 of 120'])
  const end = '2026-03-02T01:01:01Z'
  // The difference is 90,061 seconds: one day, one hour, one minute and one second, which is not
  // displayed.
  expect(seasonCountdown(end, Date.parse('2026-03-01T00:00:00Z')).display).toBe('1d · 01h · 01m')
  expect(seasonCountdown(end, Date.parse('2026-04-01T00:00:00Z')).display).toBe('0d · 00h · 00m')
})
