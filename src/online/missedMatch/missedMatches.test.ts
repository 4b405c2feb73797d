// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { collectMissedMatches, countPrivateMatch, missedMatches } from './missedMatches'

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
vi.mock('../../accounts/session/useAuth', () => {
  const getSnapshot = () => ({ status: 'authenticated', user: { id: 'ana' } })
  return { authStore: { getSnapshot }, useAuth: getSnapshot }
})

const match = (match_id: string) => ({ match_id, seat_id: 'P2', hands_played: 9, lifelines_a: 0, lifelines_b: 4 })
const displayedIds = () => missedMatches.read().map(({ match_id }) => match_id)

beforeEach(() => localStorage.clear())

test('claims every unclaimed match, and shows only those whose end the player missed', async () => {
  countPrivateMatch('SEEN01', 'win', 9)
  backend.unclaimed = [match('SEEN01'), match('MISSED')]
  for (let visit = 0; visit < 2; visit++) await collectMissedMatches('ana')
  expect([backend.paid, displayedIds()]).toEqual([['SEEN01', 'MISSED'], ['MISSED']])
  await collectMissedMatches('ben')
  expect(displayedIds()).toEqual(['MISSED'])
})
