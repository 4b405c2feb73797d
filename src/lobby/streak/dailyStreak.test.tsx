// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DAILY_STREAK_REWARDS } from '../../economy/catalogues/prices'
import { loadProgressionState } from '../../economy/progression/progressionRecord'
import { applyWallet } from '../../economy/progression/walletCoinSync'
import { DailyStreakModal } from './DailyStreakModal'
import { claimDailyStreak, DAILY_STREAK_CLAIMED_EVENT, getDailyStreakStatus } from './dailyStreak'

const session = vi.hoisted(() => ({ user: null as { id: string } | null }))
vi.mock('../../accounts/session/authStore', () => {
  const getSnapshot = () => ({ status: session.user ? 'authenticated' : 'anonymous', ...session })
  return { authStore: { getSnapshot } }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})

const [FIRST_REWARD, , , FOURTH_REWARD] = DAILY_STREAK_REWARDS
const STREAK_KEY = 'velmora304.dailyStreak.v1'
const setLastClaim = (lastClaimDay: string, streakDay: unknown, claimedAt?: number) =>
  localStorage.setItem(STREAK_KEY, JSON.stringify({ lastClaimDay, claimedAt, streakDay }))
const storedRecord = () => JSON.parse(localStorage.getItem(STREAK_KEY) ?? 'null')
const TODAY = new Date(2026, 2, 29, 0, 5)

beforeEach(() => {
  localStorage.clear()
  session.user = null
  vi.useFakeTimers({ now: TODAY })
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test.each([
  ['yesterday', '2026-03-28T12:00', 3, { kind: 'available', nextDay: 4, rewardCoins: FOURTH_REWARD }],
  ['yesterday, with day 7', '2026-03-28T12:00', 7, { kind: 'available', nextDay: 1, rewardCoins: FIRST_REWARD }],
  ['yesterday, six minutes ago', '2026-03-28T23:59', 3, { kind: 'available', nextDay: 4 }],
  ['two days ago in the evening', '2026-03-27T20:00', 3, { kind: 'available', nextDay: 4 }],
  ['more than 48 hours ago', '2026-03-27T00:04', 5, { kind: 'broken', nextDay: 1, rewardCoins: FIRST_REWARD }],
  ['a future date, because the clock was set back', '2026-03-30T12:00', 5, { kind: 'broken', nextDay: 1 }],
  ['today', '2026-03-29T00:01', 7, { kind: 'claimed_today', currentDay: 7 }],
  ['yesterday, with an invalid day number', '2026-03-28T12:00', 9, { kind: 'available', nextDay: 2 }],
])('returns the status after a claim on %s', (_, time, streakDay, status) => {
  setLastClaim(time.slice(0, 10), streakDay, Date.parse(time))
  expect(getDailyStreakStatus()).toMatchObject(status)
})

test('after a flight to the west, the same day pays no second time', () => {
  setLastClaim('2026-03-30', 3, TODAY.getTime() - 5 * 3600_000)
  expect(getDailyStreakStatus()).toEqual({ kind: 'claimed_today', currentDay: 3 })
})

test('a record of an older version continues on the next day', () => {
  setLastClaim('2026-03-28', 3)
  expect(getDailyStreakStatus()).toMatchObject({ kind: 'available', nextDay: 4 })
})

test('the first claim pays once, dispatches an event, and the dialog closes by itself', () => {
  const onClose = vi.fn()
  const onStreakEvent = vi.fn((event: Event) => (event instanceof CustomEvent ? event.detail : null))
  window.addEventListener(DAILY_STREAK_CLAIMED_EVENT, onStreakEvent)
  const before = loadProgressionState().velmoraCoins
  render(<DailyStreakModal open onClose={onClose} />)
  expect(screen.getByTestId('daily-streak-modal').textContent).toContain('Day 1 of 7')
  const claim = screen.getByTestId('daily-streak-claim')
  expect(claim.textContent).toBe(`Claim ${FIRST_REWARD} coins`)
  fireEvent.click(claim)
  fireEvent.click(claim)
  expect(storedRecord()).toEqual({ lastClaimDay: '2026-03-29', claimedAt: TODAY.getTime(), streakDay: 1 })
  expect(loadProgressionState().velmoraCoins).toBe(before + FIRST_REWARD)
  expect(onStreakEvent.mock.results.map(({ value }) => value)).toEqual([{ day: 1, coins: FIRST_REWARD }])
  expect(screen.getByTestId('daily-streak-modal').textContent).toContain('Day 1 of 7')
  act(() => void vi.advanceTimersByTime(1499))
  expect(onClose).not.toHaveBeenCalled()
  act(() => void vi.advanceTimersByTime(1))
  expect(onClose).toHaveBeenCalledOnce()
  expect(claimDailyStreak(), 'in another tab').toBe(0)
})

test('the claimed coins are added to the account’s balance', () => {
  session.user = { id: 'ana' }
  expect(claimDailyStreak()).toBe(FIRST_REWARD)
  applyWallet({ coins: 3000, xp: 100 })
  expect(loadProgressionState().velmoraCoins).toBe(3000 + FIRST_REWARD)
})

test('an open dialog shows the actual reward after midnight and after a claim in another tab', () => {
  setLastClaim('2026-03-27', 3, Date.parse('2026-03-27T12:00'))
  render(<DailyStreakModal open onClose={() => {}} />)
  const claim = () => screen.queryByTestId('daily-streak-claim')?.textContent
  expect(claim()).toBe(`Claim ${FOURTH_REWARD} coins`)
  act(() => void vi.advanceTimersByTime(24 * 3600_000))
  expect(claim()).toBe(`Claim ${FIRST_REWARD} coins`)
  act(() => void claimDailyStreak())
  expect(claim()).toBeUndefined()
  expect(screen.getByText('Already claimed. Come back tomorrow for Day 2.')).toBeTruthy()
})

test('a reward cannot be claimed twice', () => {
  setLastClaim('2026-03-29', 7)
  const onClose = vi.fn()
  render(<DailyStreakModal open onClose={onClose} />)
  expect(screen.getByText('Already claimed. Come back tomorrow for Day 1.')).toBeTruthy()
  expect(screen.queryByTestId('daily-streak-claim')).toBeNull()
  fireEvent.click(screen.getByTestId('daily-streak-close'))
  expect(onClose).toHaveBeenCalledOnce()
})
