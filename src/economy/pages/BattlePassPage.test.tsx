// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isCardBackOwned } from '../../cardart/cardBackStore'
import { formatCount } from '../../shell/texts/numberTexts'
import {
  GUEST_STARTER_COINS,
  MATCH_COMPLETION_REWARD,
  MATCH_WIN_BONUS,
  PREMIUM_PASS_COST_COINS,
} from '../catalogues/prices'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState, saveProgressionState } from '../progression/progressionRecord'
import type { BattlePassState } from '../progression/progressionState'
import { BattlePassPage } from './BattlePassPage'

const PRICE = formatCount(PREMIUM_PASS_COST_COINS)
const at = screen.getByTestId
const press = (id: string) => fireEvent.click(at(id))
const toastText = () => at('battle-pass-toast').textContent
const cardOf = (claim: string) => at(`battle-pass-claim-${claim}`).closest('li')?.dataset

function openPage(pass: Partial<BattlePassState> = {}, velmoraCoins = 0, address = '/battle-pass') {
  const state = loadProgressionState()
  saveProgressionState({
    ...state,
    velmoraCoins,
    joinedGuestCoins: GUEST_STARTER_COINS,
    battlePassState: { ...state.battlePassState, ...pass },
  })
  render(
    <MemoryRouter initialEntries={[address]}>
      <BattlePassPage />
    </MemoryRouter>,
  )
}

beforeEach(() => {
  localStorage.clear()
  progressionActions.reset()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('a new player sees the progress to the first tier, and nothing to claim', () => {
  openPage()
  expect(at('battle-pass-current-tier').textContent).toBe('0 / 50')
  expect(at('battle-pass-page-progress').textContent).toContain('0 / 750 XP to tier 1')
  expect(at('battle-pass-claim-free-1').textContent).toBe('Locked')
  expect(at('battle-pass-claim-premium-1').textContent).toBe('Premium')
  expect(at('battle-pass-unlock-premium')).toMatchObject({ textContent: `Need ${PRICE} coins`, disabled: true })
  expect(screen.queryByTestId('battle-pass-dev-add-xp')).toBeNull()
})

test('shows the next coins, card back and title, with links to their tiers', () => {
  const coming = () =>
    [...at('battle-pass-coming').querySelectorAll('strong, .pass-coming-tier')].map((words) =>
      words.textContent?.trim(),
    )
  openPage()
  expect(coming()).toEqual(['250 coins', 'Tier 5', 'Onyx Pass', 'Tier 10', 'Season 1 Pass Master', 'Tier 50 Premium'])
  press('battle-pass-coming-free-10')
  expect(at('battle-pass-page-tiers').inert).toBe(false)
  cleanup()
  const allTiers = Array.from({ length: 50 }, (_, index) => index + 1)
  openPage({
    seasonXp: 37_500,
    premiumUnlocked: true,
    freeClaimedTiers: allTiers,
    premiumClaimedTiers: [5, 15, 25, 45, 50],
  })
  expect(coming()).toEqual([
    '400 coins',
    'Tier 2 Claim it',
    'Summit Pass',
    'Tier 50 Claimed',
    'Season 1 Pass Master',
    'Tier 50 Claimed',
  ])
})

test('a reached tier pays once, and only the last claim is animated', () => {
  vi.useFakeTimers()
  openPage({ seasonXp: 1500 })
  expect([cardOf('free-1')?.next, cardOf('free-2')?.next, cardOf('free-3')?.reached]).toEqual([
    'true',
    'false',
    'false',
  ])
  press('battle-pass-claim-free-1')
  press('battle-pass-claim-free-1')
  expect([toastText(), loadProgressionState().xp]).toEqual(['+100 XP', 100])
  act(() => void vi.advanceTimersByTime(500))
  press('battle-pass-claim-free-2')
  expect([cardOf('free-1')?.justClaimed, cardOf('free-2')?.justClaimed]).toEqual(['false', 'true'])
  act(() => void vi.advanceTimersByTime(919))
  expect(cardOf('free-2')?.justClaimed).toBe('true')
  act(() => void vi.advanceTimersByTime(1))
  expect(cardOf('free-2')?.justClaimed).toBe('false')
})

test('the last tier also gives a card back', () => {
  openPage({ seasonXp: 37_500 })
  expect(at('battle-pass-page-progress').textContent).toContain('All tiers reached.')
  press('battle-pass-claim-free-50')
  expect(toastText()).toBe('Cosmetic unlocked — head to your locker')
  expect(isCardBackOwned('bp_s1_free_skin_50')).toBe(true)
})

test('an item that the player already owns is marked, and its tier counts as claimed', () => {
  progressionActions.grantBundle({ items: ['bp_s1_free_skin_10'] })
  openPage({ seasonXp: 7500 })
  press('battle-pass-claim-free-10')
  expect(toastText()).toBe('Cosmetic already owned — reward recorded')
  expect(at('battle-pass-claim-free-10').textContent).toBe('Claimed')
})

test('the premium track is paid only once, even if another tab has just bought it', () => {
  openPage({ seasonXp: 750 }, 19_500)
  // Another tab has bought the track, but this page has not been notified yet.
  const stored = JSON.parse(localStorage.getItem('velmora304.progression.v1') ?? '{}')
  const battlePassState = { ...stored.battlePassState, premiumUnlocked: true }
  localStorage.setItem(
    'velmora304.progression.v1',
    JSON.stringify({ ...stored, velmoraCoins: 10_000, battlePassState }),
  )
  press('battle-pass-unlock-premium')
  expect([toastText(), loadProgressionState().velmoraCoins]).toEqual(['Premium already unlocked.', 10_000])
})

test('a balance equal to the price is enough for the premium track, which unlocks its reached tiers', () => {
  openPage({ seasonXp: 750 }, PREMIUM_PASS_COST_COINS)
  press('battle-pass-unlock-premium')
  expect(toastText()).toBe(`Premium track unlocked · ${PRICE} coins spent`)
  expect(at('battle-pass-unlock-premium').textContent).toBe('Premium unlocked')
  press('battle-pass-claim-premium-1')
  expect([toastText(), loadProgressionState().velmoraCoins]).toEqual(['+200 XP', 0])
})

test('a URL parameter can simulate a won match', () => {
  openPage({}, 0, '/battle-pass?dev=1')
  press('battle-pass-dev-add-xp')
  expect(loadProgressionState().battlePassState.seasonXp).toBe(MATCH_COMPLETION_REWARD.xp + MATCH_WIN_BONUS.xp)
})
