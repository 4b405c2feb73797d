// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { announceTierPromotion, PLAYER_TIERS, type PlayerTier } from '../career/playerTiers'
import { PlayerTierBanner } from './PlayerTierBanner'
import { TierPromotionCinematic } from './TierPromotionCinematic'
import { TierPromotionWatcher } from './TierPromotionWatcher'

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test.each([
  [Number.NaN, 'Tier: Apprentice, level 1', '4 levels until Adept'],
  [3.7, 'Tier: Apprentice, level 3', '2 levels until Adept'],
  [4, 'Tier: Apprentice, level 4', '1 level until Adept'],
  [50, 'Tier: Legend, level 50', 'Apex tier — the mehfil knows your name.'],
])('the banner of level %d', (level, label, hint) => {
  render(<PlayerTierBanner level={level} />)
  expect(screen.getByLabelText(label).textContent).toContain(hint)
})

const displayedTier = () => screen.queryByTestId('tier-promotion-cinematic')?.dataset.tierTo ?? null

test('a new promotion replaces the current one and is shown for its full time', () => {
  render(<TierPromotionCinematic />)
  const promote = (to: PlayerTier) => act(() => announceTierPromotion({ from: PLAYER_TIERS[0]!, to }))
  promote(PLAYER_TIERS[1]!)
  act(() => vi.advanceTimersByTime(1000))
  promote(PLAYER_TIERS[2]!)
  act(() => vi.advanceTimersByTime(3199))
  expect(displayedTier()).toBe('master')
  act(() => vi.advanceTimersByTime(1))
  expect(displayedTier()).toBeNull()

  promote(PLAYER_TIERS[3]!)
  fireEvent.click(screen.getByText('PROMOTED'))
  expect(displayedTier()).toBe('diamond')
  fireEvent.click(screen.getByTestId('tier-promotion-continue'))
  expect(displayedTier()).toBeNull()
  act(() => void window.dispatchEvent(new CustomEvent('velmora304-tier-promoted', { detail: { to: 1 } })))
  expect(displayedTier()).toBeNull()
})

test('a promotion is announced once, and a change of the player does not count', () => {
  const reachLevel = (level: number, playerId: string) => {
    const { unmount } = render(
      <>
        <TierPromotionCinematic />
        <TierPromotionWatcher level={level} playerId={playerId} />
      </>,
    )
    const announcedTier = displayedTier()
    unmount()
    return announcedTier
  }
  expect(reachLevel(1, 'ann')).toBeNull()
  expect(reachLevel(0, 'ann')).toBeNull()
  expect(reachLevel(5, 'ann')).toBe('adept')
  expect(reachLevel(5, 'ann')).toBeNull()
  expect(reachLevel(1, 'bob')).toBeNull()
  expect(reachLevel(5, 'ann')).toBeNull()
  expect(reachLevel(10, 'ann')).toBe('master')
})
