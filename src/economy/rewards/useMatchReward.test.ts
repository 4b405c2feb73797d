// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/**
 * Both fields are optional, because the fake client fills in `null` for the one that an answer
 * leaves out.
 */
type Response = { data?: unknown; error?: unknown }

const NO_CONNECTION = { error: { message: 'TypeError: Failed to fetch', code: '' } }
const STATISTICS = { data: [{ already_recorded: false }] }
/**
 * The row has no balances and no match id. The schema of the procedure replaces them with 0 and
 * `null`, and only `reason_code` is required.
 */
const grantRow = (reason_code: string) => ({ data: [{ reason_code, coins_awarded: 150, xp_awarded: 150 }] })
/**
 * The prefix matches both versions of the grant procedure, so tests with and without a table tier
 * can share this answer.
 */
const rewardResponse = (name: string) => (name.startsWith('grant') ? grantRow('GRANTED') : STATISTICS)

/** A fake backend: the signed-in user and the response to each procedure. */
const createBackend = () => ({
  user: 'ana',
  calls: [] as [name: string, args: Record<string, unknown>][],
  answer: rewardResponse as (name: string) => Response,
})
/**
 * Each test gets a new object. `calledProcedures` reads the variable when it is called, so it
 * reports the calls of the current test.
 */
let backend = createBackend()
const calledProcedures = () => backend.calls.map(([name]) => name)

/**
 * A match that passes all eligibility checks. Tests override single fields, so that a different
 * result comes from that field alone.
 */
const MATCH = {
  owner: 'ana',
  matchId: 'm1',
  mode: 'quickplay',
  outcome: 'win',
  matchType: 'completed',
  handsPlayed: 7,
  enabled: true,
} as const

/** Loads the modules again, as after a page reload. Only the stored data remains. */
async function openPage(match: Partial<Parameters<typeof import('./useMatchReward')['useMatchReward']>[0]> = {}) {
  // The order matters: `vi.doMock` affects only later imports, so the module cache is cleared
  // first, then the mocks are registered, and only then are the modules imported.
  vi.resetModules()
  // The page keeps the backend of its own test, because its last request may be sent when the next test is running.
  const current = backend
  vi.doMock('../../shell/backend/backend', async (original) => ({
    ...(await original<object>()),
    backendOrUndefined: () => ({
      rpc: async (name: string, args: Record<string, unknown>) => {
        // The call is recorded before the answer is chosen, so failed requests count as well.
        current.calls.push([name, args])
        return { data: null, error: null, ...current.answer(name) }
      },
    }),
  }))
  // The user is read at each call. Changing `backend.user` therefore also changes the session of
  // pages that the same test opened before.
  const getSnapshot = () => ({ status: 'authenticated', user: { id: current.user } })
  vi.doMock('../../accounts/session/authStore', () => ({ authStore: { getSnapshot } }))
  vi.doMock('../../accounts/session/useAuth', () => ({ useAuth: getSnapshot }))
  const { useMatchReward, hasMatchRewardAmounts } = await import('./useMatchReward')
  // Comes from the same module registry as the hook, so both work on the same claims in memory.
  const { submitPendingClaims } = await import('./matchRewardClaims')
  return {
    ...renderHook(() => useMatchReward({ ...MATCH, ...match })),
    hasMatchRewardAmounts,
    submitPendingClaims,
  }
}

// With `shouldAdvanceTime` the fake clock follows the real one, which `waitFor` needs to make
// progress. Tests that must control the time exactly install plain fake timers instead. Storage is
// cleared here because `openPage` keeps it on purpose, and claims would otherwise reach the next
// test.
beforeEach(() => {
  // Pages repeat a failed request later. Fake timers prevent them from doing so during the next tests.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  localStorage.clear()
  backend = createBackend()
})
// Globals must be restored before the next test starts, because the storage stub at the end has no
// `clear` method, which `beforeEach` calls.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('a won match is paid once, recorded in the statistics, and shown', async () => {
  const page = await openPage({ tableTier: 'kandy_gold' })
  await waitFor(() => expect(page.result.current.kind).toBe('granted'))
  // A new render passes a new request object, but the effect depends only on `isDue`, the owner
  // and the match id, so it must not claim again.
  page.rerender()
  expect(page.hasMatchRewardAmounts(page.result.current)).toBe(true)
  await waitFor(() => expect(calledProcedures()).toEqual(['grant_match_reward_v2', 'record_player_stats_v1']))
  expect(backend.calls[0]?.[1]).toMatchObject({ p_match_id: 'm1', p_hands_played: 7, p_table_tier: 'kandy_gold' })
  // Both steps are complete, so no claim is left that could be sent.
  page.submitPendingClaims('ana')
  expect(backend.calls).toHaveLength(2)
})

// The first four states come from the checks made before a claim, and they take precedence over
// the state of the claim. A running match passes these checks, but its claim is not due yet, so it
// stays idle. In the hands case, 0.9 is less than one whole hand.
test.each([
  ['a guest', { owner: null }, { kind: 'unauth' }],
  ['practice', { mode: 'practice' }, { kind: 'ineligible', reason: 'INELIGIBLE_MODE' }],
  ['an abandoned match', { matchType: 'abandoned' }, { kind: 'ineligible', reason: 'INELIGIBLE_MATCH_TYPE' }],
  ['a match without a finished hand', { handsPlayed: 0.9 }, { kind: 'ineligible', reason: 'INELIGIBLE_PROGRESS' }],
  ['a running match', { enabled: false }, { kind: 'idle' }],
])('no reward is requested for %s', async (_, match, state) => {
  const page = await openPage(match)
  expect(page.result.current).toEqual(state)
  expect(backend.calls).toEqual([])
})

test('a lost connection at the end of a match causes an automatic retry', async () => {
  vi.useFakeTimers()
  backend.answer = () => NO_CONNECTION
  const page = await openPage()
  // Advancing by zero runs the pending promise callbacks, and so completes the first request
  // without reaching the time of a retry.
  await vi.advanceTimersByTimeAsync(0)
  expect(page.result.current).toEqual({ kind: 'error', errorMessage: "Couldn't sync your match reward" })
  // The retry must not depend on the mounted hook, because players leave the result screen before
  // the connection is back.
  page.unmount()
  backend.answer = rewardResponse
  await vi.advanceTimersByTimeAsync(5000)
  expect(calledProcedures()).toEqual(['grant_match_reward_v1', 'grant_match_reward_v1', 'record_player_stats_v1'])
  // Ten more minutes show that no timer is left: the three calls are the failed grant, the
  // repeated grant and the statistics.
  await vi.advanceTimersByTimeAsync(600_000)
  expect(backend.calls).toHaveLength(3)
})

test('a private match is paid after the game server has reported its result', async () => {
  vi.useFakeTimers()
  // For a private match, this answer means that the result may still arrive, so the state stays
  // `loading` instead of becoming `ineligible`.
  backend.answer = () => grantRow('NOT_IN_MATCH')
  const page = await openPage({ mode: 'private' })
  await vi.advanceTimersByTimeAsync(120_000)
  expect(page.result.current).toEqual({ kind: 'loading' })
  // A database error in the middle of the wait must not end the claim. Its code is not one of the
  // final ones, so the request counts as retryable.
  backend.answer = () => ({ error: { code: 'PGRST001', message: 'Could not connect with the database' } })
  await vi.advanceTimersByTimeAsync(120_000)
  backend.answer = rewardResponse
  await vi.advanceTimersByTimeAsync(60_000)
  // Only the last two calls are compared, because the number of earlier attempts depends on the
  // retry intervals.
  expect(calledProcedures().slice(-2)).toEqual(['grant_match_reward_v1', 'record_player_stats_v1'])
})

test('a reward survives a long outage, because the game server reports the match afterwards', async () => {
  vi.useFakeTimers()
  backend.answer = () => NO_CONNECTION
  const page = await openPage({ mode: 'private' })
  // These 40 minutes are longer than the 16 minutes after which a private match that stays unknown
  // is given up. The time without a connection must therefore not use up that wait.
  await vi.advanceTimersByTimeAsync(40 * 60_000)
  backend.answer = () => grantRow('NOT_IN_MATCH')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(page.result.current).toEqual({ kind: 'loading' })
  backend.answer = rewardResponse
  await vi.advanceTimersByTimeAsync(60_000)
  expect(page.result.current.kind).toBe('granted')
})

test('a new level is granted with a paid match, not with one beyond the daily limit', async () => {
  const grantedReply = { data: [{ reason_code: 'GRANTED', coins_awarded: 150, xp_awarded: 150, xp_total: 550 }] }
  backend.answer = () => grantRow('DAILY_LIMIT')
  // Opened without a due match, only to load the modules with their mocks. The imports below then
  // share its state.
  await openPage({ enabled: false })
  const { progressionActions } = await import('../progression/progressionActions')
  const { loadProgressionState } = await import('../progression/progressionRecord')
  const { claimMatchReward } = await import('./matchRewardClaims')
  const { pendingLevelUp: stagedLevelUp } = await import('../levelUp/levelUpEnvelope')
  // 400 XP are not enough for level 2. The paid match adds 150, which gives the `xp_total` of 550
  // in the reply and reaches it.
  progressionActions.grantBundle({ xp: 400 })
  // `calls` is the total since the start of the test. The match beyond the limit adds only its
  // grant request, as unpaid matches are not recorded in the statistics. The paid one adds two
  // calls, which makes three.
  const play = async (matchId: string, calls: number) => {
    progressionActions.applyMatchEnd('win', { mode: 'quick', authState: 'signed', matchId, tierIdOverride: null })
    claimMatchReward('ana', { ...MATCH, matchId })
    await waitFor(() => expect(backend.calls).toHaveLength(calls))
    return [loadProgressionState().velmoraCoins, stagedLevelUp.read()?.newLevel]
  }
  expect(await play('m41', 1)).toEqual([0, undefined])
  backend.answer = (name) => (name.startsWith('grant') ? grantedReply : STATISTICS)
  expect(await play('m42', 3), '250 coins for level 2').toEqual([250, 2])
  // Claiming the same match again must not add the 250 coins of the level a second time.
  claimMatchReward('ana', { ...MATCH, matchId: 'm42' })
  expect(loadProgressionState().velmoraCoins).toBe(250)
})

test('the coins of a match above the daily limit count once, when they are paid', async () => {
  backend.answer = () => grantRow('DAILY_LIMIT')
  const page = await openPage({ enabled: false })
  const { progressionActions } = await import('../progression/progressionActions')
  const { loadProgressionState } = await import('../progression/progressionRecord')
  const { applyWallet } = await import('../progression/walletCoinSync')
  applyWallet({ coins: 3000, xp: 0 })
  progressionActions.applyMatchEnd('win', { mode: 'quick', authState: 'signed', matchId: 'm1', tierIdOverride: null })
  const { claimMatchReward } = await import('./matchRewardClaims')
  claimMatchReward('ana', MATCH)
  page.rerender()
  await waitFor(() => expect(page.result.current).toEqual({ kind: 'ineligible', reason: 'DAILY_LIMIT' }))
  // The local balance must equal the wallet after each update. If the coins of the unpaid match
  // were still added on top, it would be higher than 3050 or 3200.
  for (const coins of [3050, 3200]) {
    applyWallet({ coins, xp: 0 })
    expect(loadProgressionState().velmoraCoins).toBe(coins)
  }
})

test('stops retrying for a private match that stays unknown', async () => {
  vi.useFakeTimers()
  backend.answer = () => grantRow('NOT_IN_MATCH')
  const page = await openPage({ mode: 'private' })
  // One minute beyond a quarter of an hour is enough for the claim to change from `loading` to its
  // final state.
  await vi.advanceTimersByTimeAsync(16 * 60_000)
  expect(page.result.current).toEqual({ kind: 'ineligible', reason: 'NOT_IN_MATCH' })
})

test('an unfinished claim is repeated on the next visit, but only for its own player', async () => {
  backend.answer = () => NO_CONNECTION
  await openPage()
  await waitFor(() => expect(backend.calls).toHaveLength(1))
  expect(
    localStorage.getItem('velmora304.matchRewards.open.v1'),
    'a device tells nobody whose match it was',
  ).not.toContain('ana')
  backend.answer = (name) => (name.startsWith('grant') ? grantRow('ALREADY_GRANTED') : STATISTICS)

  backend.user = 'ben'
  const bens = await openPage({ owner: 'ben', enabled: false })
  bens.submitPendingClaims('ben')
  // Ana's claim is stored on this device, but Ben is signed in, so asking for her claims must not
  // send them under his account.
  bens.submitPendingClaims('ana')
  expect(backend.calls).toHaveLength(1)

  backend.user = 'ana'
  // With `enabled` false the hook claims nothing itself, so the requests below can only come from
  // the stored claim.
  const anas = await openPage({ enabled: false })
  anas.submitPendingClaims('ana')
  // `ALREADY_GRANTED` counts as paid, so the statistics still follow. The first visit never got
  // that far.
  await waitFor(() => expect(anas.result.current.kind).toBe('already'))
  await waitFor(() => expect(calledProcedures().slice(1)).toEqual(['grant_match_reward_v1', 'record_player_stats_v1']))
})

test('matches above the daily limit are paid on another day, also if the device had a wrong date', async () => {
  // The claims are stored with a date in 2001 and sent in 2026. Their apparent age of more than 25
  // years must not make them expire.
  vi.useFakeTimers({ now: Date.parse('2001-01-01') })
  backend.answer = () => NO_CONNECTION
  for (const matchId of ['m1', 'm2', 'm3']) await openPage({ matchId })
  vi.setSystemTime(Date.parse('2026-12-30'))
  const visit = async (reply: string) => {
    backend.calls = []
    backend.answer = (name) => (name.startsWith('grant') ? grantRow(reply) : STATISTICS)
    const page = await openPage({ enabled: false })
    page.submitPendingClaims('ana')
    await vi.advanceTimersByTimeAsync(50)
    // Keeps the match ids of the grant requests only, in the order in which they were sent.
    return backend.calls.flatMap(([name, { p_match_id }]) => (name.startsWith('grant') ? [p_match_id] : []))
  }
  // All three claims are stored, but the first `DAILY_LIMIT` stops the others from being sent. The
  // next visit asks for all three, so this answer must not remove any.
  expect(await visit('DAILY_LIMIT'), 'no further requests on this day').toEqual(['m1'])
  expect(await visit('GRANTED')).toEqual(['m1', 'm2', 'm3'])
  expect(await visit('GRANTED')).toEqual([])
})

test('failed statistics are sent later, without requesting the reward again', async () => {
  vi.useFakeTimers()
  backend.answer = (name) => (name.startsWith('grant') ? grantRow('GRANTED') : NO_CONNECTION)
  await openPage()
  await vi.waitFor(() => expect(calledProcedures()).toEqual(['grant_match_reward_v1', 'record_player_stats_v1']))
  backend.answer = rewardResponse
  const page = await openPage({ enabled: false })
  // The stored claim has to remember that the reward was granted, otherwise this visit would start
  // with another grant request.
  page.submitPendingClaims('ana')
  await vi.advanceTimersByTimeAsync(1000)
  // The first page may also have repeated the request.
  expect(new Set(calledProcedures().slice(2))).toEqual(new Set(['record_player_stats_v1']))
})

// Codes of five characters that start with 22, 23 or P0 are final, so `22023` ends the claim,
// while `55P03` or `25006` leaves it for a retry.
test.each([
  { error: 'a long lock', code: '55P03', isKept: true },
  { error: 'a read-only database', code: '25006', isKept: true },
  { error: 'a function that was just replaced', code: '0A000', isKept: true },
  { error: 'a disk error', code: '58030', isKept: true },
  { error: 'an outdated list of procedures', code: 'PGRST202', isKept: true },
  { error: 'an overloaded gateway', code: 'over_request_rate_limit', isKept: true },
  { error: 'invalid data', code: '22023', isKept: false },
])('after $error, the statistics are sent again only if that can help', async ({ code, isKept }) => {
  vi.useFakeTimers()
  backend.answer = (name) => (name.startsWith('grant') ? grantRow('GRANTED') : { error: { code, message: 'No.' } })
  await openPage()
  const statistics = 'record_player_stats_v1'
  await vi.waitFor(() => expect(calledProcedures()).toContain(statistics))
  backend.answer = rewardResponse
  await vi.advanceTimersByTimeAsync(600_000)
  expect(calledProcedures()).toEqual(['grant_match_reward_v1', statistics, ...(isKept ? [statistics] : [])])
})

test('claims are readable for an earlier version in another tab, and those of a newer one are kept', async () => {
  // Keeps the retry from running during the next test.
  vi.useFakeTimers()
  // It has a field this version does not use and lacks `claimedAtMs`. It must still be written
  // back unchanged when the new claim is added.
  const newerClaim = { matchId: 'm0', seats: ['P1'] }
  localStorage.setItem('velmora304.matchRewards.open.v1', JSON.stringify([newerClaim]))
  backend.answer = () => NO_CONNECTION
  await openPage()
  const stored = JSON.parse(localStorage.getItem('velmora304.matchRewards.open.v1') ?? '')
  expect(stored).toEqual([newerClaim, expect.objectContaining({ matchId: 'm1', claimedAtMs: expect.any(Number) })])
})

test('an expired session shows an error, is not retried, and the claim is kept', async () => {
  vi.useFakeTimers()
  backend.answer = () => ({ error: { code: '42501', message: 'not authenticated' } })
  const page = await openPage()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(page.result.current).toEqual({ kind: 'error', errorMessage: 'Sign-in expired — please sign in again' })
  // Repeating the request cannot help before the player signs in again, so ten minutes pass with a
  // single call.
  expect(backend.calls).toHaveLength(1)
  backend.answer = rewardResponse
  page.submitPendingClaims('ana')
  await vi.advanceTimersByTimeAsync(0)
  // The failed grant, the repeated grant and the statistics make three calls.
  expect(calledProcedures()).toHaveLength(3)
})

test('the reward works without storage and with damaged stored claims', async () => {
  localStorage.setItem('velmora304.matchRewards.open.v1', '[{"owner":7},null]')
  const device = localStorage
  // Reads still reach the real storage with the damaged entries, while each write throws, as it
  // does when storage is full. The claim can then live only in memory.
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.getItem(key),
    setItem: () => {
      throw new Error('full')
    },
  })
  const page = await openPage()
  await waitFor(() => expect(page.result.current.kind).toBe('granted'))
  // The only item is the damaged one stored above, so nothing else was written to the device.
  expect(device).toHaveLength(1)
})
