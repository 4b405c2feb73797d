// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { findTableTier, type TableTierId } from '../../economy/catalogues/tableTiers'
import { formatCount } from '../../shell/texts/numberTexts'
import { QuickPlayTierPicker } from './QuickPlayTierPicker'
import { quickPlayLoserReward, quickPlayWinnerReward } from './quickPlayRewards'

afterEach(cleanup)

const onConfirm = vi.fn()
const picker = (coins: number, open = true) => (
  <MemoryRouter>
    <QuickPlayTierPicker open={open} onClose={() => {}} onConfirm={onConfirm} coinsBalance={coins} />
  </MemoryRouter>
)
const start = () => screen.getByTestId<HTMLButtonElement>('quickplay-tier-picker-confirm')
const card = (tier: TableTierId) => screen.getByTestId(`quickplay-tier-picker-tier-${tier}`)
const unlockedCount = () => screen.getAllByRole('radio').filter((tier) => tier.dataset.locked === 'false').length

test.each([
  { coins: 0, open: 0, tier: 'classic_felt' },
  { coins: 99, open: 0, tier: 'classic_felt' },
  { coins: 100, open: 1, tier: 'classic_felt' },
  { coins: 30_000, open: 3, tier: 'kandy_gold' },
  { coins: 100_000, open: 5, tier: 'sapphire_table' },
])('$coins coins unlock $open tables and select $tier', ({ coins, open, tier }) => {
  const [winner, loser] = [quickPlayWinnerReward, quickPlayLoserReward].map((reward) => reward(findTableTier(tier)))
  onConfirm.mockClear()
  render(picker(coins))
  expect(unlockedCount()).toBe(open)
  expect(screen.getByTestId('quickplay-tier-picker-footer').textContent).toContain(
    `+${formatCount(winner)} winner · +${formatCount(loser)} even if lose`,
  )
  expect(start().disabled).toBe(open === 0)
  fireEvent.click(start())
  expect(onConfirm.mock.calls).toEqual(open === 0 ? [] : [[tier]])
})

test('a choice lasts until the coins unlock another table or the picker is reopened; a locked table cannot be chosen', () => {
  const { rerender } = render(picker(30_000))
  fireEvent.click(card('royal_green'))
  fireEvent.click(card('colombo_night'))
  expect(start().dataset.tier).toBe('royal_green')
  rerender(picker(31_000))
  expect(start().dataset.tier).toBe('royal_green')
  rerender(picker(60_000))
  expect(start().dataset.tier).toBe('colombo_night')
  fireEvent.click(card('classic_felt'))
  rerender(picker(60_000, false))
  rerender(picker(60_000))
  expect(start().dataset.tier).toBe('colombo_night')
})
