/*
 * Tests how `subscribeToPhase` merges loaded rows with reported events, without a backend and
 * without real waiting. `createPhaseMock` subscribes immediately, hands out promises that stay
 * open until the test settles them, and captures the listener, so a test can let an event overtake
 * a response or answer requests in reverse. The index in `loads` or `rankings` is the order in
 * which the requests were made. After settling a request, a test awaits `flushPromises`, because
 * the new state appears only once the promise callbacks have run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { PhaseEvent, PhaseRows } from './backendPhase'
import type { EventLeaderboardRow, EventMatchRow } from './bracketRows'
import { LIVE_BRACKET_INITIAL_STATE, type LiveBracketState } from './liveBracketState'
import { subscribeToPhase } from './subscribeToPhase'

const phase = { event_slug: 'test-cup', phase_key: 'cup' }
const bracketOf = (status: string) => ({ ...phase, participant_count: 8, total_rounds: 1, status })
/**
 * `match_index` is the same for all matches, so only `round_index` decides their order in these
 * tests.
 */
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
const leaderboardRow = (user_id: string): EventLeaderboardRow => ({
  ...phase,
  user_id,
  rank: 1,
  score: 3,
  matches_won: 1,
  matches_played: 1,
})

type PendingRequest<T> = { resolve(result: T): void; reject(failure: Error): void }

/** A phase whose requests wait until the test resolves them. */
function createPhaseMock() {
  const loads: PendingRequest<PhaseRows>[] = []
  const rankings: PendingRequest<EventLeaderboardRow[]>[] = []
  // Stores the functions that settle the promise, so `loads[0]!` can be answered as soon as the
  // request was made.
  const addRequest = <T>(list: PendingRequest<T>[]) => {
    return new Promise<T>((resolve, reject) => list.push({ resolve, reject }))
  }
  let state: LiveBracketState = LIVE_BRACKET_INITIAL_STATE
  // Does nothing until `subscribe` replaces it with the real listener. The returned `notify` looks
  // the variable up at each call, so it reaches the listener that was set last.
  let notify: (event: PhaseEvent) => void = () => {}
  const stop = subscribeToPhase(
    {
      load: () => addRequest(loads),
      loadLeaderboard: () => addRequest(rankings),
      subscribe(listener) {
        notify = listener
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
  return { loads, rankings, rows, stop, notify: (event: PhaseEvent) => notify(event), state: () => state }
}
/**
 * Runs the waiting promise callbacks but moves the fake clock by 0 ms, so a retry that is due
 * later doesn't start.
 */
const flushPromises = () => vi.advanceTimersByTimeAsync(0)
const changeOf = (row: EventMatchRow, kind: 'update' | 'delete' = 'update'): PhaseEvent => ({
  about: 'match',
  change: { kind, row },
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('changes that arrive while rows are loading are kept', async () => {
  const { loads, rows, notify, state } = createPhaseMock()
  notify(changeOf(matchOf('a', 0, 'live')))
  notify({ about: 'bracket', change: { kind: 'update', row: bracketOf('live') } })
  // The response is older than the two events: it has "a" and the bracket as "scheduled". The
  // events must win, while "b", which no event mentioned, comes from the response.
  loads[0]!.resolve(rows('scheduled', [matchOf('a', 0), matchOf('b', 1)]))
  await flushPromises()
  expect(state()).toMatchObject({ status: 'subscribed', bracket: { status: 'live' } })
  expect(state().matches.map(({ id, status }) => `${id} ${status}`)).toEqual(['a live', 'b scheduled'])
  notify(changeOf(matchOf('b', 1), 'delete'))
  // The repeated deletion finds no match with this id, and one match must remain.
  notify(changeOf(matchOf('b', 1), 'delete'))
  expect(state().matches).toHaveLength(1)
})

test('after a reconnect the rows are loaded again until that succeeds, and the status is not "live" before', async () => {
  const { loads, rows, notify, state } = createPhaseMock()
  notify({ about: 'channel', report: 'lost' })
  // The first request is still open, so this must lead to a second one, `loads[1]`, which is
  // answered first below.
  notify({ about: 'channel', report: 'joined' })
  expect(state().status, 'nobody knows yet whether there is a bracket').toBe('loading')
  loads[1]!.resolve(rows('second'))
  await flushPromises()
  // This late response belongs to the older request and must not replace "second".
  loads[0]!.resolve(rows('first'))
  await flushPromises()
  expect(state().bracket?.status).toBe('second')

  notify({ about: 'channel', report: 'lost' })
  expect(state()).toMatchObject({ status: 'polling', bracket: { status: 'second' } })
  notify({ about: 'channel', report: 'joined' })
  // A failure after rows were once loaded must keep those rows and not end in "error".
  loads[2]!.reject(new Error('still away'))
  await flushPromises()
  expect(state()).toMatchObject({ status: 'polling', bracket: { status: 'second' } })
  // Moves the clock to the retry, which must have made the fourth request, `loads[3]`.
  await vi.advanceTimersByTimeAsync(5000)
  loads[3]!.resolve(rows('third'))
  await flushPromises()
  expect(state()).toMatchObject({ status: 'subscribed', bracket: { status: 'third' }, error: null })
})

test('several leaderboard changes share one request, and older responses never replace newer ones', async () => {
  const { loads, rankings, rows, notify, state } = createPhaseMock()
  // All 20 events come before any response, so they may cause one request now and one more after
  // it, but not 20.
  for (let times = 0; times < 20; times++) notify({ about: 'leaderboard' })
  expect(rankings).toHaveLength(1)
  rankings[0]!.resolve([leaderboardRow('ann')])
  await flushPromises()
  rankings[1]!.resolve([leaderboardRow('bob')])
  await flushPromises()
  // This request was made first and is answered last. Its leaderboard with "old" must lose against
  // "bob" from the later request.
  loads[0]!.resolve(rows('live', [], [leaderboardRow('old')]))
  await flushPromises()
  expect(rankings).toHaveLength(2)
  expect(state().leaderboard[0]?.user_id).toBe('bob')
})

test('a failed first request is final, and nothing is reported after unsubscribing', async () => {
  const { loads, notify, state, stop } = createPhaseMock()
  // The empty message checks that the state still gets a readable error text.
  loads[0]!.reject(new Error(''))
  await flushPromises()
  // Joining the channel must not bring the subscription back from its final error.
  notify({ about: 'channel', report: 'joined' })
  expect(state()).toMatchObject({ status: 'error', error: 'unknown error', bracket: null })
  const lastState = state()
  stop()
  notify(changeOf(matchOf('a', 0)))
  // Checks for the same object, which shows that no further state was passed on after `stop`.
  expect(state()).toBe(lastState)
})
