// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { getCareerStats } from '../../accounts/career/careerStats'
import { listMatchHistory } from '../../accounts/career/matchHistory'
import { recordMatchEnd } from '../../table/records/recordMatchEnd'
import { collectMissedMatches, countPrivateMatch, missedMatches } from './missedMatches'

/**
 * The mock never shortens unclaimed after a grant, so a repeated visit is offered the same matches
 * again. The paid list logs every grant request and is not reset between tests.
 */
const backend = vi.hoisted(() => ({ unclaimed: [] as object[], paid: [] as unknown[] }))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (name: string, args?: Record<string, unknown>) => {
      if (name === 'get_my_unclaimed_matches_v1') return { data: backend.unclaimed, error: null }
      if (name === 'grant_match_reward_v1') backend.paid.push(args?.p_match_id)
      return { data: [{ reason_code: 'GRANTED', coins_awarded: 150 }], error: null }
    },
  }),
}))
vi.mock('../../accounts/session/authStore', () => {
  const getSnapshot = () => ({ status: 'authenticated', user: { id: 'ana' } })
  return { authStore: { getSnapshot } }
})
// Built on the mocked store, so the hook and direct readers of the store see the same signed-in
// player.
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})

/**
 * Seat P2 plays on the side of lifelines_b, so the default 0 to 4 is a win and the 4 to 0 used
 * below is a loss.
 */
const match = (match_id: string, change = {}) => ({
  match_id,
  seat_id: 'P2',
  hands_played: 9,
  lifelines_a: 0,
  lifelines_b: 4,
  finished_at: '2026-06-13T18:30:00+00:00',
  ...change,
})
const displayedIds = () => missedMatches.read().map(({ match_id }) => match_id)

beforeEach(() => localStorage.clear())

test('claims every unclaimed match, and shows only those whose end the player missed', async () => {
  // Counts SEEN01 as a match whose end the player saw. Its reward must still be claimed, but it
  // must not be displayed.
  countPrivateMatch('SEEN01', 'win', 9)
  backend.unclaimed = [match('SEEN01'), match('MISSED')]
  // The second visit gets the same two matches, yet each is paid and displayed once.
  for (let visit = 0; visit < 2; visit++) await collectMissedMatches('ana')
  expect([backend.paid, displayedIds()]).toEqual([['SEEN01', 'MISSED'], ['MISSED']])
  await collectMissedMatches('ben')
  expect(displayedIds()).toEqual(['MISSED'])
})

test('a missed match stands in the history at its time and counts once, also if it is collected in several places at once', async () => {
  // The two recorded matches end at 12:00 and 20:00, on either side of the missed one at 18:30.
  // The history is newest first, so LOST01 must land in the middle although it is added last.
  recordMatchEnd('velmora304', { A: 3, B: 0 }, 'A', 'quickplay', 'OLDER', '2026-06-13T12:00:00.000Z')
  recordMatchEnd('velmora304', { A: 3, B: 0 }, 'A', 'quickplay', 'LATER', '2026-06-13T20:00:00.000Z')
  backend.unclaimed = [match('LOST01', { lifelines_a: 4, lifelines_b: 0 })]
  await Promise.all([collectMissedMatches('ana'), collectMissedMatches('ana')])
  const [, lost] = listMatchHistory()
  expect(listMatchHistory().map(({ id }) => id)).toEqual(['LATER', 'LOST01', 'OLDER'])
  expect(lost).toMatchObject({ outcome: 'lost', myLives: 0, opLives: 4, mode: 'private' })
  // Two recorded wins and one loss make 3 played and 2 won. Counting the loss in both parallel
  // collections would give 4 played.
  expect(getCareerStats()).toMatchObject({ matchesPlayed: 3, matchesWon: 2 })
})
