// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getCareerStats } from '../career/careerStats'
import type { MatchHistoryItem } from '../career/matchHistory'
import { accountHandle } from './accountHandle'
import { careerTiles } from './careerTiles'
import { maskEmail } from './maskEmail'
import { type PlayerProfileSeat, PlayerProfileSheet } from './PlayerProfileSheet'

const rpc = vi.hoisted(() => vi.fn())
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<typeof import('../../shell/backend/backend')>()),
  backendOrUndefined: () => ({ rpc }),
}))

beforeEach(() => void rpc.mockReset())
afterEach(cleanup)

test.each([
  ['  sita.d@example.com ', 's•••@example.com', '@sita'],
  ['s@example.com', 's•••@example.com', '@s'],
  ['a@b@example.com', 'a•••@b@example.com', '@a'],
  ['_sita@example.com', '_•••@example.com', '@user'],
  ['@example.com', '•••', '@user'],
  ['sita', '•••', '@sita'],
  [' ', '', '@guest'],
  [undefined, '', '@guest'],
])('the e-mail address %j is masked as %j, with the handle %j', (email, masked, handle) => {
  expect([maskEmail(email), accountHandle(email)]).toEqual([masked, handle])
})

test('match statistics are calculated from the saved matches', () => {
  const match = (outcome: MatchHistoryItem['outcome'], myLives: number, opLives: number): MatchHistoryItem => ({
    ...{ id: '', endedAt: '', mode: 'quickplay' },
    ...{ outcome, myLives, opLives },
  })
  const values = (matchesWon: number, matchesPlayed: number, history: MatchHistoryItem[]) =>
    careerTiles({ ...getCareerStats(), matchesWon, matchesPlayed }, history).map(({ value }) => value)
  expect(values(0, 0, [])).toEqual(['0', '—', '—', '0'])
  expect(values(3, 1200, [match('won', 3, 0), match('won', 9, 1), match('lost', 0, 10), match('won', 8, 1)])).toEqual([
    '1,200',
    '0%',
    '9 · 1',
    '2',
  ])
  const twentyWins = Array.from({ length: 20 }, () => match('won', 1, 0))
  expect([values(20, 20, twentyWins)[3], values(25, 30, twentyWins)[3]]).toEqual(['20', '20+'])
  const accountTotals = { ...getCareerStats(), matchesWon: 25, matchesPlayed: 30, includesOtherDevices: true }
  expect(careerTiles(accountTotals, twentyWins)[3]?.note).toBe('Matches won in a row on this device')
})

const seat = (change: Partial<PlayerProfileSeat>): PlayerProfileSeat => ({
  seatId: 'P2',
  displayName: 'Ravi',
  avatarUrl: null,
  initial: 'R',
  team: 'B',
  isDealer: false,
  isLeader: false,
  isLocalPlayer: false,
  isBot: false,
  botTier: null,
  authUserId: null,
  ...change,
})
const sheet = (change: Partial<PlayerProfileSeat> | null, mute = false) => (
  <PlayerProfileSheet
    seat={change && seat(change)}
    onClose={() => {}}
    {...(mute && { voiceMuteEnabled: true, voiceMuted: true, onToggleVoiceMute: () => {} })}
  />
)
const text = (field: string) => screen.getByTestId(`player-profile-peek-${field}`).textContent
const waitForReply = () => act(() => new Promise<void>((resolve) => setTimeout(resolve)))

test('profiles of bots and guests need no request', () => {
  const { rerender } = render(sheet({ isBot: true, botTier: 'Elite', authUserId: 'odd' }, true))
  expect([text('bot-tier'), text('body-bot')]).toEqual(['AI · MASTER', expect.stringContaining('Elite-tier')])
  expect(screen.queryByTestId('player-profile-peek-mute-row')).toBeNull()
  rerender(sheet({ displayName: '' }, true))
  expect([text('name'), text('mute-toggle')]).toEqual(['Player', 'MUTED'])
  expect(text('body-guest')).toContain('playing as a guest')
  expect(rpc).not.toHaveBeenCalled()
})

test('a profile is requested once per player, also when the table renders again or the profile is reopened', async () => {
  rpc.mockResolvedValue({ data: { profile_level: 3, xp_total: '1250', games_played: 5, games_won: 3 }, error: null })
  const { rerender } = render(sheet({ authUserId: 'ann' }))
  for (let k = 0; k < 5; k++) rerender(sheet({ authUserId: 'ann' }))
  await waitForReply()
  expect([text('name'), text('level'), text('winrate')]).toEqual(['Ravi', 'Lv 3', '60%'])
  expect(text('body')).toContain('250 / 500 XP250 to next')
  rerender(sheet(null))
  rerender(sheet({ authUserId: 'ann' }))
  await waitForReply()
  expect(text('level')).toBe('Lv 3')
  expect(rpc).toHaveBeenCalledTimes(1)
})

test('a late response is not shown for another player', async () => {
  let answerFirst = (_: unknown) => {}
  rpc.mockReturnValueOnce(new Promise((resolve) => (answerFirst = resolve)))
  rpc.mockResolvedValueOnce({ data: { display_name: 'Second', games_played: 4, games_won: 4 }, error: null })
  const { rerender } = render(sheet({ authUserId: 'first' }))
  rerender(sheet({ authUserId: 'second' }))
  await waitForReply()
  answerFirst({ data: { display_name: 'First' }, error: null })
  await waitForReply()
  expect([text('name'), text('winrate')]).toEqual(['Second', '—'])
})

test.each([
  [{ data: null, error: { code: '42501', message: 'no' } }, 'Sign in to view player profiles.'],
  [{ data: null, error: { message: 'Not authenticated' } }, 'Sign in to view player profiles.'],
  [{ data: null, error: { code: 'P0001', message: 'division by zero' } }, 'Failed to load profile'],
  [{ data: null, error: { message: 'TypeError: Failed to fetch' } }, 'Network error'],
  [{ data: null, error: null }, 'Failed to load profile'],
])('the error %j is shown as %s, and the next opening sends a new request', async (result, message) => {
  rpc.mockResolvedValue(result)
  const { rerender } = render(sheet({ authUserId: 'gone' }))
  await waitForReply()
  expect(text('body-error')).toBe(message)
  rerender(sheet(null))
  rerender(sheet({ authUserId: 'gone' }))
  await waitForReply()
  expect(rpc).toHaveBeenCalledTimes(2)
})
