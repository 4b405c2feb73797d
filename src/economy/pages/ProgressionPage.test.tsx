// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatCount } from '../../shell/texts/numberTexts'
import { findCosmetic } from '../catalogues/cosmetics'
import { DAILY_MISSIONS } from '../catalogues/dailyMissions'
import { DAILY_LOGIN_REWARDS, GUEST_STARTER_COINS } from '../catalogues/prices'
import { findTableTier } from '../catalogues/tableTiers'
import { localDateIso } from '../progression/localDates'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState, saveProgressionState } from '../progression/progressionRecord'
import type { ProgressionState } from '../progression/progressionState'
import { ProgressionPage } from './ProgressionPage'

const account = vi.hoisted(() => ({ user: null as { id: string } | null, coins: 0, xp: 0 }))
vi.mock('../../accounts/session/authStore', () => {
  const session = () => ({ status: account.user ? 'authenticated' : 'anonymous', user: account.user })
  return { authStore: { getSnapshot: session }, onSignOut: () => {} }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async () => ({
      data: { coins_balance: account.coins, gems_balance: 0, xp_total: account.xp, trophies_balance: 0 },
    }),
  }),
}))

const have = (change: Partial<ProgressionState>) => saveProgressionState({ ...loadProgressionState(), ...change })
const [FIRST_DAY] = DAILY_LOGIN_REWARDS
const LAST_DAY = DAILY_LOGIN_REWARDS[6]
const at = screen.getByTestId
const press = (id: string) => fireEvent.click(at(id))
const coins = () => loadProgressionState().velmoraCoins

function openPage(address: string) {
  const router = createMemoryRouter(
    [
      { path: '/lobby', element: null },
      { path: '/progression', element: <ProgressionPage /> },
    ],
    { initialEntries: ['/lobby', address], initialIndex: 1 },
  )
  render(<RouterProvider router={router} />)
  return router
}

beforeEach(() => {
  localStorage.clear()
  Object.assign(account, { user: null, coins: 0, xp: 0 })
  progressionActions.reset()
  have({ joinedGuestCoins: GUEST_STARTER_COINS })
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('the URL opens a panel, which does not reopen after leaving it', async () => {
  const router = openPage('/progression?focus=daily')
  expect(at('progression-detail-daily')).toBeTruthy()
  expect(screen.queryByTestId('progression-premium-dock')).toBeNull()
  press('premium-detail-back')
  expect(at('progression-hub')).toBeTruthy()
  expect(router.state.location.search).toBe('')
  await act(() => router.navigate(-1))
  expect(router.state.location.pathname).toBe('/lobby')
})

test("the phone's Back button closes one part at a time, and the link to the hub removes their history entries", async () => {
  const router = openPage('/progression')
  const goBack = () => act(() => router.navigate(-1))
  press('progression-hub-card-unlocks')
  press('progression-cat-avatar')
  await goBack()
  expect(at('progression-unlocks-hub')).toBeTruthy()
  await goBack()
  expect(at('progression-hub')).toBeTruthy()

  press('progression-hub-card-unlocks')
  press('progression-cat-avatar')
  press('premium-detail-back')
  expect(at('progression-hub')).toBeTruthy()
  press('progression-premium-dock-daily')
  press('premium-detail-back')
  expect(at('progression-hub')).toBeTruthy()
  await goBack()
  expect(router.state.location.pathname).toBe('/lobby')
})

test.each([
  ['wallet', 'coins'],
  ['tiers', 'tiers'],
  ['shop', null],
])('the focus %s highlights at most one card', (focus, card) => {
  openPage(`/progression?focus=${focus}`)
  const lit = [...at('progression-hub-grid').querySelectorAll<HTMLElement>('[data-focused]')]
  expect(lit.map((item) => item.dataset.testid)).toEqual(card ? [`progression-hub-card-${card}`] : [])
})

test('each day pays once, day 1 follows day 7, and an open page updates at midnight', () => {
  vi.useFakeTimers({ now: new Date(2025, 2, 30, 23, 59) })
  have({ dailyRewardStreak: 6, lastDailyRewardClaimDate: '2025-03-29' })
  openPage('/progression?focus=daily')
  const claim = at('progression-daily-claim')
  expect(claim.textContent).toBe(`Claim ${formatCount(LAST_DAY)} 🪙`)
  fireEvent.click(claim)
  fireEvent.click(claim)
  expect([claim.textContent, coins()]).toEqual(['Claimed today', LAST_DAY])
  expect(at('progression-daily-day-7').dataset.state).toBe('today')
  act(() => void vi.advanceTimersByTime(2 * 60_000))
  expect(claim.textContent).toBe(`Claim ${formatCount(FIRST_DAY)} 🪙`)
  expect(at('progression-daily-strip').querySelectorAll('[data-claimed="true"]')).toHaveLength(0)
})

test('three hands of one match complete the mission, which pays once', () => {
  openPage('/progression?focus=missions')
  const row = () => at('progression-mission-play_three_hands').dataset.state
  act(() => progressionActions.applyMatchEnd('loss', { handsPlayed: 2 }))
  expect(at('progression-mission-progress-play_three_hands').textContent).toBe('2 / 3')
  expect([row(), at('progression-mission-complete_one_match').dataset.state]).toEqual(['progress', 'ready'])
  act(() => progressionActions.applyMatchEnd('loss', { handsPlayed: 5 }))
  expect(at('progression-mission-progress-play_three_hands').textContent).toBe('3 / 3')
  const before = coins()
  press('progression-mission-claim-play_three_hands')
  press('progression-mission-claim-play_three_hands')
  expect([row(), coins() - before]).toEqual(['claimed', 100])
})

test("yesterday's progress and claims are reset", () => {
  const dailyMissionProgress = { dateIso: '2020-01-01', completedMatches: 4, wonMatches: 2, playedHands: 9 }
  have({ dailyMissionProgress, claimedDailyMissions: ['win_one_match'] })
  openPage('/progression?focus=missions')
  for (const id of ['complete_one_match', 'win_one_match', 'play_three_hands'])
    expect(at(`progression-mission-${id}`).dataset.state).toBe('progress')
  press('premium-detail-back')
  press('progression-hub-card-coins')
  expect(at('progression-detail-coins-chip-claimed').textContent).toContain(`0 / ${DAILY_MISSIONS.length}`)
})

test('a table tier needs a balance, but does not spend it', () => {
  const { unlockRequirement } = findTableTier('royal_green')
  have({ velmoraCoins: unlockRequirement - 1 })
  openPage('/progression')
  press('progression-hub-card-tiers')
  expect(at('progression-tier-royal_green').textContent).toContain('Unlock requirement not met')
  act(() => void have({ velmoraCoins: unlockRequirement }))
  press('progression-tier-select-royal_green')
  expect(at('progression-tier-royal_green').textContent).toContain('Selected')
  act(() => void have({ velmoraCoins: unlockRequirement - 1 }))
  expect(at('progression-tier-royal_green').textContent).toContain('Unlock requirement not met')
  expect(at('progression-tier-classic_felt').textContent, 'where the next match is played').toContain('Selected')
  act(() => void have({ velmoraCoins: unlockRequirement }))
  expect(coins()).toBe(unlockRequirement)
})

test('a purchase is paid once and stays paid after the wallet is reloaded', async () => {
  Object.assign(account, { user: { id: 'ravi' }, coins: 12_000 })
  openPage('/progression')
  const coinsElement = at('progression-hub-card-coins-value')
  await vi.waitFor(() => expect(coinsElement.textContent).toBe('12,000'))
  press('progression-hub-card-unlocks')
  press('progression-cat-table_skin')
  const unlock = at('progression-cosmetic-unlock-skin_royal_green')
  const coinsLeft = 12_000 - (findCosmetic('skin_royal_green')?.unlockCost ?? 0)
  fireEvent.click(unlock)
  fireEvent.click(unlock)
  expect(coins()).toBe(coinsLeft)
  expect(at('progression-coin-balance').textContent).toContain(`${formatCount(coinsLeft)}on this device`)
  press('premium-detail-back')
  cleanup()
  openPage('/progression')
  await act(async () => {})
  expect(coins()).toBe(coinsLeft)
  expect(at('progression-hub-card-coins-value').textContent, "the account's balance").toBe('12,000')
  press('progression-hub-card-coins')
  expect(at('progression-detail-coins-source').textContent).toContain(`coins on this device: ${formatCount(coinsLeft)}`)
})

test('a signed-in player sees the balance that receives a daily reward', async () => {
  Object.assign(account, { user: { id: 'mina' }, coins: 3000 })
  openPage('/progression?focus=daily')
  const balanceElement = at('progression-coin-balance')
  await vi.waitFor(() => expect(balanceElement.textContent).toBe('3,000on this device'))
  press('progression-daily-claim')
  expect(balanceElement.textContent).toBe(`${formatCount(3000 + FIRST_DAY)}on this device`)
})

test('season pass rewards cannot be unlocked in the collection', () => {
  openPage('/progression')
  press('progression-hub-card-unlocks')
  const categoryLabel = (category: string) => at(`progression-cat-${category}`).getAttribute('aria-label')
  expect(['table_skin', 'card_back', 'avatar', 'profile_frame'].map(categoryLabel)).toEqual([
    'Table Skins — 1 of 7 unlocked, equipped Classic Felt Skin',
    'Card Backs — 3 of 17 unlocked, equipped Midnight Sapphire',
    'Avatars — 1 of 5 unlocked, equipped Guest Avatar',
    'Profile Frames — 1 of 6 unlocked, equipped Classic Frame',
  ])
  press('progression-cat-profile_frame')
  expect(screen.queryByTestId('progression-cosmetic-bp_s1_premium_skin_20')).toBeNull()
  act(() => void progressionActions.grantBundle({ items: ['bp_s1_premium_skin_20'] }))
  press('progression-cosmetic-select-bp_s1_premium_skin_20')
  expect(loadProgressionState().selectedProfileFrame).toBe('bp_s1_premium_skin_20')
})

test('shows the numbers from the stored record', () => {
  const today = { dateIso: localDateIso(), completedMatches: 0, wonMatches: 0, playedHands: 0 }
  have({ xp: 49_999, level: 100, completedMatches: 3, wonMatches: 2, completedHands: 12, dailyMissionProgress: today })
  openPage('/progression')
  press('progression-hub-card-level')
  expect(at('progression-detail-level-hero').textContent).toContain('1 XP to Level 101')
  press('premium-detail-back')
  press('progression-hub-card-rating')
  expect(at('progression-detail-rating-hero').textContent).toContain('2 of 3 matches won so far.')
  expect(at('progression-detail-rating-chip-rate').textContent).toContain('67%')
  press('premium-detail-back')
  press('progression-hub-card-xp')
  expect(at('progression-detail-xp-chip-hands').textContent).toContain('12')
})

test('a new device shows the level of the account', async () => {
  Object.assign(account, { user: { id: 'ana' }, coins: 3000, xp: 2600 })
  openPage('/progression')
  await vi.waitFor(() => expect(at('progression-hub-card-level-value').textContent).toBe('Lv. 6'))
  expect(at('progression-hub-card-xp-value').textContent).toBe('2,600 XP')
})
