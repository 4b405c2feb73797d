// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { createMemoryRouter, RouterProvider, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { TABLE_PHASE } from '../../engine/view/tableView'
import { usePublishTableActivity } from '../../table/play/tableActivity'
import { markOnboardingSkipped } from '../onboarding/onboardingRecord'
import { FirstMatchCoach } from './FirstMatchCoach'
import { firstMatchRecord } from './firstMatchRecord'

beforeEach(() => {
  // Lets the tests step through the nine-second display times without waiting.
  vi.useFakeTimers()
  // The shown count and the dismissal live in local storage and would otherwise carry over into
  // the next test.
  localStorage.clear()
})
afterEach(() => {
  // Unmounting comes first, so that the coach clears its pending timeout on the same fake clock
  // that created it.
  cleanup()
  vi.useRealTimers()
})

/**
 * Does nothing until `Page` renders and replaces it with a setter for its own phase.
 */
let setTablePhase = (_phase: TABLE_PHASE) => {}

/** A page with the coach. On game pages it also reports an open table. */
function Page() {
  const [phase, setPhase] = useState<TABLE_PHASE>('DEAL_FIRST_4')
  setTablePhase = (next) => act(() => setPhase(next))
  usePublishTableActivity(useLocation().pathname === '/game' ? phase : null)
  return <FirstMatchCoach />
}

function open(path: string) {
  // One catch-all route keeps `Page` mounted while the path changes, so the coach's state and its
  // counted-visit flag survive navigation.
  const router = createMemoryRouter([{ path: '*', element: <Page /> }], { initialEntries: [path] })
  render(<RouterProvider router={router} />)
  return (to: string) => act(() => router.navigate(to))
}
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
const tip = () => screen.queryByTestId('first-match-coach')?.dataset.tipIndex
const press = (id: string) => fireEvent.click(screen.getByTestId(`first-match-coach-${id}`))
const savedShownCount = () => firstMatchRecord.read().shownCount

it('shows each tip in the phase that it explains, and for its full time', () => {
  markOnboardingSkipped()
  open('/game')
  // The display time starts with a visible tip, so even 20 seconds of dealing use up nothing.
  wait(20_000)
  expect([tip(), savedShownCount()], 'nobody is asked yet').toEqual([undefined, 0])
  setTablePhase('FIRST_ASK_OPEN')
  expect([tip(), savedShownCount()]).toEqual(['0', 1])
  press('advance')
  expect(tip(), 'nobody plays yet').toBeUndefined()
  setTablePhase('PLAYING')
  wait(8999)
  expect(tip()).toBe('1')
  wait(1)
  expect(tip()).toBe('2')
  // Hiding the tip cancels its timer. Back in play it gets the full 9000 ms again, and the count
  // stays 1 because the visit was already counted.
  setTablePhase('SCORECARD')
  expect(tip()).toBeUndefined()
  setTablePhase('PLAYING')
  wait(9000)
  expect([tip(), savedShownCount()]).toEqual([undefined, 1])
})

it('shows on three visits, skips tips on finished bidding, and counts only visits with a visible tip', async () => {
  markOnboardingSkipped()
  const navigateTo = open('/play')
  for (const visit of [1, 2, 3]) {
    await navigateTo('/game?tier=casual')
    setTablePhase('PLAYING')
    // The visit starts at tip 0, which is about bidding, and moves on to tip 1 because cards are
    // already being played.
    expect([tip(), savedShownCount()]).toEqual(['1', visit])
    // Only the query changes here, not the path, so this is still the same visit.
    await navigateTo('/game?mode=practice')
    expect([tip(), savedShownCount()]).toEqual(['1', visit])
    await navigateTo('/play')
    expect(tip()).toBeUndefined()
  }
  // Three visits have been counted, which is the limit, so the fourth shows nothing.
  await navigateTo('/game')
  expect(tip()).toBeUndefined()
})

it('is hidden before the onboarding is done and after it was dismissed', async () => {
  const navigateTo = open('/game')
  setTablePhase('PLAYING')
  expect(tip()).toBeUndefined()
  markOnboardingSkipped()
  // The stored records are consulted when the path changes, hence the trip to the lobby and back.
  await navigateTo('/lobby')
  await navigateTo('/game')
  press('dismiss')
  await navigateTo('/lobby')
  await navigateTo('/game')
  expect(tip()).toBeUndefined()
})

// Numbers are clamped and rounded down, while values of the wrong type fall back field by field
// instead of discarding the whole record.
it.each([
  [{ shownCount: 7 }, 3, false],
  [{ shownCount: -2 }, 0, false],
  [{ shownCount: 1.6, dismissedPermanently: true }, 1, true],
  [{ shownCount: '2', dismissedPermanently: 'true' }, 0, false],
])('parses the stored record %j as shown %d times, dismissed %s', (stored, shownCount, dismissedPermanently) => {
  localStorage.setItem(firstMatchRecord.key, JSON.stringify(stored))
  expect(firstMatchRecord.read()).toMatchObject({ shownCount, dismissedPermanently })
})
