// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { markOnboardingSkipped } from '../onboarding/onboardingRecord'
import { FirstMatchCoach } from './FirstMatchCoach'
import { firstMatchRecord } from './firstMatchRecord'

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

function open(path: string) {
  const router = createMemoryRouter([{ path: '*', element: <FirstMatchCoach /> }], { initialEntries: [path] })
  render(<RouterProvider router={router} />)
  return (to: string) => act(() => router.navigate(to))
}
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
const tip = () => screen.queryByTestId('first-match-coach')?.dataset.tipIndex
const press = (id: string) => fireEvent.click(screen.getByTestId(`first-match-coach-${id}`))
const shown = () => firstMatchRecord.read().shownCount

it('tells its three tips one after the other, each for its full time', () => {
  markOnboardingSkipped()
  open('/game')
  wait(8000)
  press('advance')
  wait(8999)
  expect(tip()).toBe('1')
  wait(1)
  expect(tip()).toBe('2')
  wait(9000)
  expect([tip(), shown()]).toEqual([undefined, 1])
})

it('comes on three visits, and counts a run of game pages as one', async () => {
  markOnboardingSkipped()
  const go = open('/game?tier=casual')
  wait(9000)
  await go('/game?mode=practice')
  expect([tip(), shown()]).toEqual(['1', 1])
  await go('/play')
  expect([tip(), shown()]).toEqual(['0', 1])
  for (const visit of [2, 3]) {
    await go('/lobby')
    expect(tip()).toBeUndefined()
    await go('/game')
    expect([tip(), shown()]).toEqual(['0', visit])
  }
  await go('/lobby')
  await go('/game')
  expect(tip()).toBeUndefined()
})

it('stays away before the first steps are done, from other pages, and once it was sent away', async () => {
  const go = open('/game')
  expect(tip()).toBeUndefined()
  markOnboardingSkipped()
  await go('/games')
  expect(tip()).toBeUndefined()
  await go('/game')
  press('dismiss')
  await go('/lobby')
  await go('/game')
  expect(tip()).toBeUndefined()
})

it.each([
  [{ shownCount: 7 }, 3, false],
  [{ shownCount: -2 }, 0, false],
  [{ shownCount: 1.6, dismissedPermanently: true }, 1, true],
  [{ shownCount: '2', dismissedPermanently: 'true' }, 0, false],
])('reads %j as %d, %s', (stored, shownCount, dismissedPermanently) => {
  localStorage.setItem(firstMatchRecord.key, JSON.stringify(stored))
  expect(firstMatchRecord.read()).toMatchObject({ shownCount, dismissedPermanently })
})
