/*
 * Checks the phase source in two ways: through a whole subscription against a test backend, and
 * alone with a hand-made client. In the first test, one client writes rows with the service key
 * while another, created without it, subscribes; the checks look at the last state collected. The
 * steps there depend on their order, because the inserted matches supply the id for both result
 * reports, and the connection is cut between those reports. The second test captures the table
 * listeners and calls them directly, so it controls the exact payloads.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../../../server/backend/startTestBackend'
import { createPhaseSource } from './backendPhase'
import type { LiveBracketState } from './liveBracketState'
import { subscribeToPhase } from './subscribeToPhase'

/** Generous timeout, because other tests run at the same time. */
const TIMEOUT_MS = 10_000

let server: TestBackend
beforeAll(async () => {
  server = await startTestBackend()
})
// If the start fails, `server` is still undefined, and `?.` keeps the cleanup from adding a second
// error.
afterAll(() => server?.close())

test('a signed-out visitor sees each result within a second, and after a reconnect the missed ones', async () => {
  const service = server.newClient(await server.serviceKey())
  const players = await Promise.all(['ann', 'bob', 'cid', 'dan'].map((name) => server.newPlayer(name)))
  const [ann, bob, cid, dan] = players.map(({ id }) => id)
  const cup = { event_slug: 'test-cup', phase_key: 'cup' }
  const bracket = { ...cup, participant_count: 4, total_rounds: 2, status: 'scheduled' }
  // The two brackets differ only in `phase_key`, so a subscription to "cup" that also took rows of
  // "final" would be noticed below.
  await service.from('tournament_event_brackets').insert([bracket, { ...bracket, phase_key: 'final' }])

  const visitor = server.newClient()
  const states: LiveBracketState[] = []
  const stop = subscribeToPhase(createPhaseSource(visitor, 'test-cup', 'cup'), (state) => states.push(state))
  await vi.waitFor(() => expect(states.at(-1)).toMatchObject({ status: 'subscribed', bracket }), TIMEOUT_MS)

  const pairs = { p1_user_id: ann, p1_partner_user_id: bob, p2_user_id: cid, p2_partner_user_id: dan }
  // Round 1 is inserted before round 0, so the order expected below must come from sorting. Of the
  // four rows only three belong to "cup".
  const matches = await service
    .from('tournament_event_matches')
    .insert([
      { ...cup, round_index: 1, match_index: 0 },
      { ...cup, round_index: 0, match_index: 0, ...pairs },
      { ...cup, round_index: 0, match_index: 1, ...pairs },
      { ...cup, phase_key: 'final', round_index: 0, match_index: 0 },
    ])
    .select('id')
  // Index 1 is the match at round 0, place 0, the first one inserted with players.
  const inPlay = matches.data?.[1]?.id
  const report = (p_winner_pair: string | null, p_status: string) =>
    service.rpc('server_tournament_result_v1', {
      p_match_id: inPlay,
      p_winner_pair,
      p_score: { p1Points: 4, p2Points: 11 },
      p_status,
    })
  const displayedMatches = () => states.at(-1)?.matches.map(({ round_index, status }) => `${round_index} ${status}`)

  await report(null, 'live')
  // The limit of 1000 ms is the second promised in the test's name.
  await vi.waitFor(() => expect(displayedMatches()).toEqual(['0 live', '0 scheduled', '1 scheduled']), 1000)

  visitor.realtime.disconnect()
  // The second result is reported only after the loss was noticed, so it falls into the gap that
  // the reconnect has to make up for.
  await vi.waitFor(() => expect(states.at(-1)?.status).toBe('polling'), TIMEOUT_MS)
  await report('p2', 'completed')
  visitor.realtime.connect()
  await vi.waitFor(() => expect(displayedMatches()).toEqual(['0 completed', '0 scheduled', '1 scheduled']), 5000)
  const state = states.at(-1)
  expect(state?.status).toBe('subscribed')
  expect(state?.matches[0]).toMatchObject({ winner_pair: 'p2', score_data: { p1Points: 4, p2Points: 11 } })
  // Compared as sets, because the order of the two winning partners doesn't matter.
  expect(new Set(state?.leaderboard.slice(0, 2).map(({ user_id }) => user_id))).toEqual(new Set([cid, dan]))

  // Subscribes to the same phase again at once, like a page that is closed and reopened.
  stop()
  const laterStates: LiveBracketState[] = []
  const stopAgain = subscribeToPhase(createPhaseSource(visitor, 'test-cup', 'cup'), (next) => laterStates.push(next))
  await vi.waitFor(() => expect(laterStates.at(-1)?.matches).toHaveLength(3), TIMEOUT_MS)
  // This updates both brackets of the event, so the check of `phase_key` also shows that the
  // change to "final" was not taken over.
  await service.from('tournament_event_brackets').update({ status: 'done' }).eq('event_slug', 'test-cup')
  await vi.waitFor(
    () => expect(laterStates.at(-1)?.bracket).toMatchObject({ phase_key: 'cup', status: 'done' }),
    TIMEOUT_MS,
  )
  stopAgain()
})

test('a deleted row is reported with its key only', async () => {
  const listeners = new Map<string, (payload: unknown) => void>()
  const channel = {
    on: (_: string, { table }: { table?: string }, listener: (payload: unknown) => void) =>
      void (table && listeners.set(table, listener)),
    subscribe() {},
    async unsubscribe() {},
  }
  const receivedEvents: unknown[] = []
  const client = { channel: () => channel, realtime: { getChannels: () => [] } } as unknown as SupabaseClient
  const stop = createPhaseSource(client, 'test-cup', 'cup').subscribe((event) => receivedEvents.push(event))
  // Waits until the listeners of all three tables are registered, because `lose` silently does
  // nothing for a table without one.
  await vi.waitFor(() => expect(listeners.size).toBe(3))
  const lose = (table: string, old: object) => listeners.get(table)?.({ eventType: 'DELETE', new: {}, old })
  lose('tournament_event_matches', { id: 'm1' })
  lose('tournament_event_brackets', { event_slug: 'test-cup', phase_key: 'final' })
  lose('tournament_event_brackets', { event_slug: 'test-cup', phase_key: 'cup' })
  // Three deletions give two events, because the one for "final" is dropped. `event_slug` is gone
  // from the other bracket's key, because the key schema keeps only `phase_key`.
  expect(receivedEvents).toEqual([
    { about: 'match', change: { kind: 'delete', row: { id: 'm1' } } },
    { about: 'bracket', change: { kind: 'delete', row: { phase_key: 'cup' } } },
  ])
  stop()
})
