// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import type { TableTierId } from '../../economy/catalogues/tableTiers'
import { QuickPlayTierPicker } from './QuickPlayTierPicker'

afterEach(cleanup)

const onConfirm = vi.fn()
const at = (coins: number, open = true) => (
  <MemoryRouter>
    <QuickPlayTierPicker open={open} onClose={() => {}} onConfirm={onConfirm} coinsBalance={coins} />
  </MemoryRouter>
)
const start = () => screen.getByTestId<HTMLButtonElement>('quickplay-tier-picker-confirm')
const card = (tier: TableTierId) => screen.getByTestId(`quickplay-tier-picker-tier-${tier}`)
const unlocked = () => screen.getAllByRole('radio').filter((tier) => tier.dataset.locked === 'false').length

test.each([
  { coins: 0, open: 0, tier: 'classic_felt', pays: '+200 winner · +80 even if lose' },
  { coins: 99, open: 0, tier: 'classic_felt', pays: '+200 winner · +80 even if lose' },
  { coins: 100, open: 1, tier: 'classic_felt', pays: '+200 winner · +80 even if lose' },
  { coins: 30_000, open: 3, tier: 'kandy_gold', pays: '+1,000 winner · +250 even if lose' },
  { coins: 100_000, open: 5, tier: 'sapphire_table', pays: '+5,000 winner · +1,050 even if lose' },
])('$coins coins open $open tables and choose $tier', ({ coins, open, tier, pays }) => {
  onConfirm.mockClear()
  render(at(coins))
  expect(unlocked()).toBe(open)
  expect(screen.getByTestId('quickplay-tier-picker-footer').textContent).toContain(pays)
  expect(start().disabled).toBe(open === 0)
  fireEvent.click(start())
  expect(onConfirm.mock.calls).toEqual(open === 0 ? [] : [[tier]])
})

test('a choice stands until the coins reach another table or the picker is opened anew; a locked table is none', () => {
  const { rerender } = render(at(30_000))
  fireEvent.click(card('royal_green'))
  fireEvent.click(card('colombo_night'))
  expect(start().dataset.tier).toBe('royal_green')
  rerender(at(31_000))
  expect(start().dataset.tier).toBe('royal_green')
  rerender(at(60_000))
  expect(start().dataset.tier).toBe('colombo_night')
  fireEvent.click(card('classic_felt'))
  rerender(at(60_000, false))
  rerender(at(60_000))
  expect(start().dataset.tier).toBe('colombo_night')
})
