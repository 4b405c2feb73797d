// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { divisionForRating } from '../ranked/rankedDivisions'
import { type PlayerRank, type RankedLeaderboardRow, RankServiceError } from '../ranked/rankedService'
import { RankedPage } from './RankedPage'

/**
 * Sending the results of matches succeeds at once, unless a test makes it slower.
 */
const openResults = vi.hoisted(() => ({ submit: vi.fn(async () => {}) }))
vi.mock('../../economy/rewards/matchRewardClaims', async (original) => ({
  ...(await original<object>()),
  submitPendingClaims: () => openResults.submit(),
}))
// Makes the code that asks for the current identity see a signed-in player, while the other
// exports stay real.
vi.mock('../../accounts/session/playerIdentity', async (original) => ({
  ...(await original<object>()),
  currentIdentity: () => ({ kind: 'member', userId: 'ann' }),
}))

const service = vi.hoisted(() => ({
  getActiveRankedSeason: vi.fn(),
  getMyRank: vi.fn(),
  getRankedLeaderboard: vi.fn(),
}))
// Only the three requests are replaced. `RankServiceError` stays the real class, so an error
// created in a test has the same class as one the page may check for.
vi.mock('../ranked/rankedService', async (original) => ({ ...(await original<object>()), ...service }))
afterEach(cleanup)

/**
 * The division is computed from the rating, so the two always match. The win rate is fixed at
 * 66.7, which is 2 wins in 3 games.
 */
const rankWithRating = (rating: number) => ({
  rating,
  ratingPeak: rating,
  gamesPlayed: 3,
  gamesWon: 2,
  winRatePct: 66.7,
  division: divisionForRating(rating),
})
/**
 * The rating is 10 below the 1500 at which Gold begins, and the rank is that of the second row in
 * the tests.
 */
const MY_RANK: PlayerRank = { ...rankWithRating(1490), rank: 2, totalRanked: 2 }
/**
 * The ids are built from the rank, so no row has the id `ann` of the signed-in player. The
 * highlighted row 2 has its rank and rating in common with `MY_RANK`.
 */
const row = (rank: number, displayName: string, rating: number): RankedLeaderboardRow => ({
  ...rankWithRating(rating),
  rank,
  displayName,
  userId: `user-${rank}`,
  avatarUrl: null,
})
const textOf = (testId: string) => screen.getByTestId(testId).textContent

test('shows the progress to the next division, and highlights the player’s own row', async () => {
  service.getActiveRankedSeason.mockResolvedValue(null)
  service.getMyRank.mockResolvedValue(MY_RANK)
  service.getRankedLeaderboard.mockResolvedValue([row(1, '', 2300), row(2, 'Ann', 1490)])
  render(<RankedPage />, { wrapper: MemoryRouter })
  expect((await screen.findByTestId('ranked-row-2')).dataset.own).toBe('true')
  expect(screen.getByTestId('ranked-row-1').dataset.own).toBeUndefined()
  // The parts follow each other without spaces: medal, "?" in place of the empty name, division,
  // win rate rounded from 66.7, and rating.
  expect(textOf('ranked-row-1')).toBe('🥇?Master67%2300')
  expect(textOf('ranked-progress-label')).toBe('10 LP to Gold')
  expect(screen.getByTestId('ranked-progress-fill').style.width).toBe('97%')
  expect(screen.getByTestId('ranked-ladder-tier-Silver').dataset.active).toBe('true')
  expect(textOf('ranked-stat-winrate')).toBe('66.7%')
})

test('a full board does not claim that only a hundred players are ranked', async () => {
  service.getMyRank.mockResolvedValue({ ...MY_RANK, totalRanked: 240 })
  // The index starts at 0, so `n + 1` gives the ranks 1 to 100. The board is shorter than the 240
  // ranked players, and its label must name both numbers.
  service.getRankedLeaderboard.mockResolvedValue(Array.from({ length: 100 }, (_, n) => row(n + 1, 'Ann', 1490)))
  render(<RankedPage />, { wrapper: MemoryRouter })
  await screen.findByTestId('ranked-row-2')
  expect([textOf('ranked-myrank-position'), textOf('ranked-board-count')]).toEqual([
    'Rank #2 of 240',
    'best 100 of 240',
  ])
})

test('if the board cannot be loaded, no partial data is shown', async () => {
  service.getMyRank.mockResolvedValue(MY_RANK)
  // Only the board fails. The player's rank does arrive, but must stay hidden as well.
  service.getRankedLeaderboard.mockRejectedValue(new Error(''))
  render(<RankedPage />, { wrapper: MemoryRouter })
  expect((await screen.findByTestId('ranked-error')).textContent).toContain('Failed to load ranked ladder')
  expect(textOf('ranked-myrank-rating')).toBe('')
  expect(textOf('ranked-board-count')).toBe('')
})

test('a lost connection shows an error text, and Retry loads the board', async () => {
  // The message is technical, and the page must show its own text for this kind of error instead.
  const networkError = new RankServiceError('network_error', 'TypeError: Failed to fetch')
  // Only the first request fails, so the one that Retry sends succeeds.
  service.getMyRank.mockRejectedValueOnce(networkError).mockResolvedValue(MY_RANK)
  service.getRankedLeaderboard.mockResolvedValue([row(2, 'Ann', 1490)])
  render(<RankedPage />, { wrapper: MemoryRouter })
  expect((await screen.findByTestId('ranked-error')).textContent).toContain('No connection')
  fireEvent.click(screen.getByTestId('ranked-retry'))
  expect(await screen.findByTestId('ranked-row-2')).toBeTruthy()
  expect(screen.queryByTestId('ranked-error')).toBeNull()
})

// With 0 ms the result is there almost at once; with 5000 ms it arrives after the first check,
// which comes at four seconds.
test.each([0, 5000])('the ladder contains the match just played, whose result takes %d ms', async (ms) => {
  // The fake clock also moves on with real time, so code that waits for a timer does not hang
  // between the explicit steps.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  service.getMyRank.mockResolvedValue(null)
  service.getRankedLeaderboard.mockResolvedValue([])
  // The service knows the new rank only once the result has been sent, so a ladder loaded before
  // that is still empty.
  openResults.submit.mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, ms))
    service.getMyRank.mockResolvedValue(MY_RANK)
    service.getRankedLeaderboard.mockResolvedValue([row(2, 'Ann', 1490)])
  })
  render(<RankedPage />, { wrapper: MemoryRouter })
  // After four seconds the loading message must be gone, even if the result is still on its way.
  await act(() => vi.advanceTimersByTimeAsync(4000))
  expect(screen.queryByTestId('ranked-loading')).toBeNull()
  // Now eight seconds have passed, so the slow result has arrived too. The ladder must show it
  // without any action by the player.
  await act(() => vi.advanceTimersByTimeAsync(4000))
  expect(textOf('ranked-myrank-position')).toBe('Rank #2 of 2')
  vi.useRealTimers()
})

test('the ladder is updated when the player returns to the page, and stays visible if that fails', async () => {
  service.getMyRank.mockResolvedValue(MY_RANK)
  service.getRankedLeaderboard.mockResolvedValue([row(2, 'Ann', 1490)])
  render(<RankedPage />, { wrapper: MemoryRouter })
  await screen.findByTestId('ranked-row-2')
  // `void` drops the boolean that `dispatchEvent` returns, and the asynchronous `act` lets the
  // requests it starts settle.
  const returnToPage = () => act(async () => void document.dispatchEvent(new Event('visibilitychange')))
  // The first return fails and must leave the old rows in place; the second one loads the new
  // rank.
  service.getMyRank.mockRejectedValueOnce(new Error('offline'))
  await returnToPage()
  expect(screen.getByTestId('ranked-row-2')).toBeTruthy()
  service.getRankedLeaderboard.mockResolvedValue([row(1, 'Ann', 1510)])
  await returnToPage()
  expect(await screen.findByTestId('ranked-row-1')).toBeTruthy()
})
