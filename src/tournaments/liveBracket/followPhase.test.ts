/*
 * Tests `followPhase` with a hand-made source, so that each test decides when and in which order
 * responses and news arrive. `openPhase` starts following at once, collects the open requests in
 * `loads` and `rankings`, and remembers the last state shown. A test sends news with `tell`,
 * answers a request by its index, and awaits `settled` before it checks the effect of the answer.
 * Fake timers let the retry after five seconds happen without waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PhaseNews, PhaseRows } from './backendPhase'
import type { EventLeaderboardRow, EventMatchRow } from './bracketRows'
import { followPhase } from './followPhase'
import { LIVE_BRACKET_INITIAL_STATE, type LiveBracketState } from './liveBracketState'

const phase = { event_slug: 'test-cup', phase_key: 'cup' }
const bracketOf = (status: string) => ({ ...phase, participant_count: 8, total_rounds: 1, status })
const matchOf = (id: string, round_index: number, status = 'scheduled'): EventMatchRow => ({
  ...phase,
  id,
  round_index,
  match_index: 0,
  status,
  winner_pair: null,
  p1_user_id: null,
  p1_partner_user_id: null,
  p2_user_id: null,
  p2_partner_user_id: null,
  score_data: null,
})
const standing = (user_id: string): EventLeaderboardRow => ({
  ...phase,
  user_id,
  rank: 1,
  score: 3,
  matches_won: 1,
  matches_played: 1,
})

type Question<T> = { resolve(answer: T): void; reject(failure: Error): void }

/** A phase whose requests wait until the test resolves them. */
function openPhase() {
  const loads: Question<PhaseRows>[] = []
  const rankings: Question<EventLeaderboardRow[]>[] = []
  const ask = <T>(list: Question<T>[]) => {
    // The promise callback runs synchronously, so `loads[0]` already exists when `openPhase`
    // returns.
    return new Promise<T>((resolve, reject) => list.push({ resolve, reject }))
  }
  let state: LiveBracketState = LIVE_BRACKET_INITIAL_STATE
  let tell: (news: PhaseNews) => void = () => {}
  const stop = followPhase(
    {
      load: () => ask(loads),
      loadLeaderboard: () => ask(rankings),
      follow(hear) {
        tell = hear
        return () => {}
      },
    },
    (next) => {
      state = next
    },
  )
  const rows = (status: string, matches: EventMatchRow[] = [], leaderboard: EventLeaderboardRow[] = []) => ({
    bracket: bracketOf(status),
    matches,
    leaderboard,
  })
  // `state` is a function because a destructured value would stay at the state of that moment.
  return { loads, rankings, rows, stop, tell: (news: PhaseNews) => tell(news), state: () => state }
}
/**
 * Advancing by 0 ms lets waiting promise callbacks run without reaching the retry timer.
 */
const settled = () => vi.advanceTimersByTimeAsync(0)
const changeOf = (row: EventMatchRow, kind: 'update' | 'delete' = 'update'): PhaseNews => ({
  about: 'match',
  change: { kind, row },
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('changes that arrive while rows are loading are kept', async () => {
  const { loads, rows, tell, state } = openPhase()
  // Both changes are shown at once and also remembered for the open request. They are applied
  // again to its older rows, so "a" ends as "live" although the response says "scheduled".
  tell(changeOf(matchOf('a', 0, 'live')))
  tell({ about: 'bracket', change: { kind: 'update', row: bracketOf('live') } })
  loads[0]!.resolve(rows('scheduled', [matchOf('a', 0), matchOf('b', 1)]))
  await settled()
  expect(state()).toMatchObject({ status: 'subscribed', bracket: { status: 'live' } })
  expect(state().matches.map(({ id, status }) => `${id} ${status}`)).toEqual(['a live', 'b scheduled'])
  tell(changeOf(matchOf('b', 1), 'delete'))
  // Deleting an id that is already gone must change nothing.
  tell(changeOf(matchOf('b', 1), 'delete'))
  expect(state().matches).toHaveLength(1)
})

test('after a reconnect the rows are loaded again until that succeeds, and the status is not "live" before', async () => {
  const { loads, rows, tell, state } = openPhase()
  tell({ about: 'channel', report: 'lost' })
  // Joining starts a second request while the first is still open.
  tell({ about: 'channel', report: 'joined' })
  expect(state().status, 'nobody knows yet whether there is a bracket').toBe('loading')
  loads[1]!.resolve(rows('second'))
  await settled()
  // Request 1 is answered after request 2, so its rows are outdated and ignored.
  loads[0]!.resolve(rows('first'))
  await settled()
  expect(state().bracket?.status).toBe('second')

  tell({ about: 'channel', report: 'lost' })
  expect(state()).toMatchObject({ status: 'polling', bracket: { status: 'second' } })
  tell({ about: 'channel', report: 'joined' })
  // Joining had set the status to "subscribed"; the failed load sets it back to "polling", keeps
  // the old rows and starts the retry timer.
  loads[2]!.reject(new Error('still away'))
  await settled()
  expect(state()).toMatchObject({ status: 'polling', bracket: { status: 'second' } })
  await vi.advanceTimersByTimeAsync(5000)
  loads[3]!.resolve(rows('third'))
  await settled()
  expect(state()).toMatchObject({ status: 'subscribed', bracket: { status: 'third' }, error: null })
})

test('several leaderboard changes share one request, and older responses never replace newer ones', async () => {
  const { loads, rankings, rows, tell, state } = openPhase()
  for (let times = 0; times < 20; times++) tell({ about: 'leaderboard' })
  // The first change starts a request, and the other 19 only mark it as stale. One more request
  // follows once the first is answered.
  expect(rankings).toHaveLength(1)
  rankings[0]!.resolve([standing('ann')])
  await settled()
  rankings[1]!.resolve([standing('bob')])
  await settled()
  // The full load has number 1 and the rankings have 2 and 3, so its leaderboard is older than the
  // one shown. Its bracket and matches are still used.
  loads[0]!.resolve(rows('live', [], [standing('old')]))
  await settled()
  expect(rankings).toHaveLength(2)
  expect(state().leaderboard[0]?.user_id).toBe('bob')
})

test('a failed first request is final, and nothing is reported after unsubscribing', async () => {
  const { loads, tell, state, stop } = openPhase()
  loads[0]!.reject(new Error(''))
  await settled()
  // After the final error, joining must not start another load.
  tell({ about: 'channel', report: 'joined' })
  expect(state()).toMatchObject({ status: 'error', error: 'unknown error', bracket: null })
  const last = state()
  stop()
  tell(changeOf(matchOf('a', 0)))
  // `toBe` compares the object itself, so even a new state with equal content would fail.
  expect(state()).toBe(last)
})
