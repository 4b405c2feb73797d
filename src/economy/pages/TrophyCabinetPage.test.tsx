// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import {
  ACHIEVEMENT_TIMES,
  ACHIEVEMENTS,
  UNLOCKED_ACHIEVEMENTS,
  unlockAchievement,
} from '../../accounts/career/achievements'
import { TrophyCabinetPage } from './TrophyCabinetPage'

const [FIRST, SECOND] = ACHIEVEMENTS.map(({ id }) => id)

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('shows new trophies immediately, and handles an unknown date', () => {
  // The second id is not in the catalogue, so the count below must be 1 although two ids are
  // stored.
  UNLOCKED_ACHIEVEMENTS.velmora304.write([FIRST, 'ach_of_another_time'])
  // This text cannot be parsed as a date, which leads to "Unlocked earlier".
  ACHIEVEMENT_TIMES.velmora304.write({ [FIRST]: 'once' })
  render(<TrophyCabinetPage />, { wrapper: MemoryRouter })
  expect(screen.getByTestId('trophy-cabinet-count').textContent).toBe(`1 · ${ACHIEVEMENTS.length}`)
  expect(screen.getByText(`${Math.round(100 / ACHIEVEMENTS.length)}% complete`)).toBeTruthy()
  expect(screen.getByTestId(`trophy-card-${FIRST}`).textContent).toContain('Unlocked earlier')
  // The element is kept across the unlock, so the later checks also require the card to update in
  // place.
  const card = screen.getByTestId(`trophy-card-${SECOND}`)
  expect(card.textContent).toContain('?')
  vi.useFakeTimers()
  vi.setSystemTime(new Date(2026, 4, 5, 12))
  act(() => void unlockAchievement(SECOND))
  expect(card.dataset.unlocked).toBe('true')
  expect(card.textContent).toMatch(/Unlocked .*2026/)
  // This number is fixed: two of six achievements are 33.3%, rounded to 33. Unlike the computed
  // percentage above, it changes with the size of the catalogue.
  expect(screen.getByText('33% complete')).toBeTruthy()
})
