// @vitest-environment happy-dom
import { act, cleanup, render, renderHook, screen, waitFor } from '@testing-library/react'
import { MemoryRouter, useLocation, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getCareerStats } from '../../accounts/career/careerStats'
import { listMatchHistory } from '../../accounts/career/matchHistory'
import { pendingLevelUp } from '../../economy/levelUp/levelUpEnvelope'
import { loadProgressionState } from '../../economy/progression/progressionRecord'
import { abandonedMatch, reportFinishedMatches, saveFinishedMatch } from '../handOff/finishedMatches'
import { KestaniMatchReporter } from '../handOff/KestaniMatchReporter'
import { takeKestaniMatchSummary } from '../handOff/matchSummary'
import { KestaniMatchSummary } from '../summary/KestaniMatchSummary'
import { createKestaniTable } from './kestaniTable'
import { useMatchEnd } from './useMatchEnd'

type Answer = { data?: unknown; error?: unknown }

const backend = vi.hoisted(() => ({
  user: 'ana',
  calls: [] as [name: string, args: Record<string, unknown>][],
  answer: (_name: string): Answer | Promise<Answer> => ({}),
}))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (name: string, args: Record<string, unknown>) => {
      backend.calls.push([name, args])
      return { data: null, error: null, ...(await backend.answer(name)) }
    },
  }),
}))
vi.mock('../../accounts/session/authStore', () => {
  const getSnapshot = () => ({ status: 'authenticated', user: { id: backend.user } })
  return { authStore: { getSnapshot }, onSignOut: () => {} }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})

const OPEN = 'kestani29_open_match_v1'
const CLOSE = 'kestani29_close_match_v1'
const GRANT = 'grant_match_reward_v1'
const NO_CONNECTION = { error: { message: 'TypeError: Failed to fetch', code: '' } }
const callsOf = (name: string) => backend.calls.filter(([called]) => called === name).map(([, args]) => args)

const openTable = createKestaniTable(undefined, { matchSeed: 29, lifePoints: { A: 4, B: 0 } })
const hand = { n: 1, bidder: 'You', bid: 16, trumpSuit: '♥', trumpRevealed: true, meta: '' } as const
const finishedTable = {
  ...openTable,
  match: { ...openTable.match, phase: 'MATCH_OVER', matchWinnerTeam: 'A' },
  log: { ...openTable.log, hands: [{ ...hand, capturedA: 20, capturedB: 9, winnerTeam: 'A' }] },
} as const

/** Renders the hook and ends the match. */
async function finishMatch() {
  const page = renderHook((table) => useMatchEnd(table, 'match-1'), { initialProps: openTable, wrapper: MemoryRouter })
  await act(async () => {})
  page.rerender(finishedTable)
  return page
}

beforeEach(() => {
  localStorage.clear()
  Object.assign(backend, { user: 'ana', calls: [] })
})
afterEach(cleanup)

test('a player who leaves before the server has created the record is paid once, and the record is closed later', async () => {
  let open = (_answer: Answer) => {}
  const pendingOpen = new Promise<Answer>((resolve) => {
    open = resolve
  })
  backend.answer = (name) => (name === OPEN ? pendingOpen : {})
  const page = await finishMatch()
  expect(callsOf(GRANT)).toEqual([])
  page.unmount()
  await waitFor(() => expect(callsOf(GRANT)).toMatchObject([{ p_outcome: 'win', p_hands_played: 1 }]))
  expect(callsOf(GRANT)[0].p_match_id, 'it was 29').toMatch(/^k29-[0-9a-f-]{36}$/)
  open({ data: 'record-1' })
  await waitFor(() => expect(callsOf(CLOSE)).toMatchObject([{ p_match_id: 'record-1', p_match_points_a: 4 }]))
  expect(callsOf(OPEN)).toHaveLength(1)
})

test('the summary replaces the table in the history, so that "back" does not start a new match', async () => {
  backend.answer = () => ({ data: 'record-1' })
  const visit = renderHook(
    (table: Parameters<typeof useMatchEnd>[0]) => {
      useMatchEnd(table, 'match-1')
      return { path: useLocation().pathname, navigate: useNavigate() }
    },
    {
      initialProps: openTable,
      wrapper: ({ children }) => (
        <MemoryRouter initialEntries={['/kestani29/lobby', '/kestani29/play']}>{children}</MemoryRouter>
      ),
    },
  )
  await act(async () => {})
  visit.rerender({ ...finishedTable, isFinished: true })
  await waitFor(() => expect(visit.result.current.path).toBe('/kestani29/match-summary'))
  act(() => void visit.result.current.navigate(-1))
  expect(visit.result.current.path).toBe('/kestani29/lobby')
})

test('a match that the player leaves is marked as left, even before the server has created its record', async () => {
  const page = renderHook(() => useMatchEnd(openTable, 'match-1'), { wrapper: MemoryRouter })
  await act(async () => {})
  expect(abandonedMatch.read()).toBeNull()
  page.unmount()
  expect(abandonedMatch.read()).toBe(openTable.match.matchSeed)
})

test('a player who leaves during the last trick finds the match in the history, once', async () => {
  backend.answer = () => ({ data: 'record-1' })
  const page = await finishMatch()
  page.rerender({ ...finishedTable, scene: { kind: 'trickWon', lifePoints: { A: 4, B: 1 } } })
  expect(listMatchHistory(undefined, 'kestani29')).toEqual([])
  window.dispatchEvent(new Event('pagehide'))
  page.unmount()
  expect(listMatchHistory(undefined, 'kestani29')).toMatchObject([{ outcome: 'won', myLives: 4, opLives: 0 }])
  expect(getCareerStats('kestani29')).toMatchObject({ matchesPlayed: 1, matchesWon: 1 })
})

test.each([
  { lost: 'its end', failing: [CLOSE], opened: 1 },
  { lost: 'the whole match', failing: [OPEN, CLOSE], opened: 2 },
])('an unreported match ($lost) is reported by the same player once the device is online', async (lostCall) => {
  backend.answer = (name) => (lostCall.failing.includes(name) ? NO_CONNECTION : { data: 'record-2' })
  await finishMatch()
  await waitFor(() => expect(localStorage.getItem('kestani29.matches.untold.v1')).toContain('"matchSeed":29'))
  await waitFor(() => expect(callsOf(lostCall.failing[0]).length).toBeGreaterThan(lostCall.opened - 1))
  await act(async () => {})

  backend.calls = []
  backend.answer = () => ({ data: 'record-2' })
  // Several parts of the page report the matches at the same time.
  const connect = () =>
    act(async () => {
      window.dispatchEvent(new Event('online'))
      void reportFinishedMatches()
    })
  backend.user = 'ben'
  render(<KestaniMatchReporter />)
  await connect()
  expect(callsOf(CLOSE)).toEqual([])
  backend.user = 'ana'
  await connect()
  await waitFor(() => expect(callsOf(CLOSE)).toMatchObject([{ p_match_id: 'record-2', p_winner_team: 'A' }]))
  await connect()
  expect(callsOf(CLOSE)).toHaveLength(1)
})

test('a level that is reached in a match is paid and celebrated, as in 304', async () => {
  const paid = { reason_code: 'GRANTED', coins_awarded: 150, xp_awarded: 150, coins_balance: 3150, xp_total: 4600 }
  backend.answer = (name) => ({ data: name === GRANT ? paid : 'record-1' })
  const coins = loadProgressionState().velmoraCoins
  await finishMatch()
  await waitFor(() => expect(pendingLevelUp.read()).toMatchObject({ previousLevel: 9, newLevel: 10, outcome: 'win' }))
  expect(loadProgressionState().velmoraCoins).toBe(coins + 2150)
})

test('the next account on the device neither gets nor sees the reward of the match', async () => {
  backend.answer = () => ({ data: 'record-3' })
  await finishMatch()
  await waitFor(() => expect(callsOf(GRANT)).toHaveLength(1))
  const summary = takeKestaniMatchSummary()
  if (!summary) throw new Error('No summary was left')
  backend.user = 'ben'
  render(<KestaniMatchSummary summary={summary} />, { wrapper: MemoryRouter })
  await act(async () => {})
  expect(screen.queryByTestId('kestani29-ms-reward-card')).toBeNull()
  expect(callsOf(GRANT)).toHaveLength(1)
})

test('a player who signs out while matches are being reported leaves none to the next account', async () => {
  for (const matchSeed of [1, 2])
    saveFinishedMatch('ana', { matchSeed, matchId: null, winner: 'A', hands: 5, lifePoints: { A: 6, B: 0 } })
  backend.answer = () => {
    backend.user = 'ben'
    return { data: 'record-4' }
  }
  await reportFinishedMatches()
  expect(callsOf(OPEN)).toHaveLength(1)
  Object.assign(backend, { user: 'ana', calls: [], answer: () => ({ data: 'record-5' }) })
  await reportFinishedMatches()
  expect(callsOf(CLOSE)).toHaveLength(2)
})
