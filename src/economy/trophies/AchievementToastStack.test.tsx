// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ACHIEVEMENTS, unlockAchievement } from '../../accounts/career/achievements'
import { AchievementToastStack } from './AchievementToastStack'

const [FIRST, SECOND, THIRD, FOURTH, FIFTH] = ACHIEVEMENTS.map(({ id }) => id)
const toasts = () => screen.queryAllByTestId('achievement-toast').map((toast) => toast.dataset.achievementId)
const pass = (durationMs: number) => act(() => vi.advanceTimersByTimeAsync(durationMs))

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('several achievements appear one after the other, at most three at once, each for its full time', async () => {
  render(<AchievementToastStack />)
  act(() => {
    unlockAchievement(FIRST, 'kestani29')
    for (const id of [FIRST, SECOND, THIRD, FOURTH, FIFTH]) unlockAchievement(id)
  })
  expect(toasts()).toEqual([FIRST])
  await pass(400)
  expect(toasts()).toEqual([FIRST, SECOND, THIRD])
  await pass(200)
  expect(toasts()).toEqual([SECOND, THIRD, FOURTH])
  await pass(200)
  expect(toasts()).toEqual([THIRD, FOURTH, FIFTH])
  await pass(4800)
  expect(toasts()).toEqual([FOURTH, FIFTH])
  await pass(400)
  expect(toasts()).toEqual([])
  act(() => void unlockAchievement('ach_match_master'))
  expect(toasts(), 'at once when nothing waits').toEqual(['ach_match_master'])
})

test('phones show one achievement at a time, each for its full time', async () => {
  vi.spyOn(window, 'matchMedia').mockImplementation(
    (query) => ({ matches: query === '(max-height: 560px)' }) as MediaQueryList,
  )
  render(<AchievementToastStack />)
  act(() => {
    for (const id of [FIRST, SECOND]) unlockAchievement(id)
  })
  await pass(5000)
  expect(toasts()).toEqual([FIRST])
  await pass(400)
  expect(toasts()).toEqual([SECOND])
  await pass(4700)
  expect(toasts()).toEqual([SECOND])
})

test('achievements wait until the result of a hand is closed, and are then shown for their full time', async () => {
  render(<AchievementToastStack />)
  act(() => void unlockAchievement(FIRST))
  const scorecard = document.body.appendChild(document.createElement('section'))
  scorecard.className = 'pt-scorecard'
  // On a busy phone, the interval can run again before React has rendered.
  await pass(700)
  act(() => void unlockAchievement(SECOND))
  await pass(8000)
  expect(toasts()).toEqual([])
  scorecard.remove()
  await pass(400)
  expect(toasts()).toEqual([FIRST, SECOND])
  const hidden = screen.getAllByTestId('achievement-toast').map((toast) => toast.getAttribute('aria-hidden'))
  expect(hidden, 'screen readers have read the first one before').toEqual(['true', null])
  await pass(4500)
  expect(toasts()).toEqual([FIRST, SECOND])
})
