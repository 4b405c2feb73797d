// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { LiveOpsEventBanner } from './LiveOpsEventBanner'
import { LIVEOPS_BANNER_EVENTS } from './liveOpsCatalogue'
import { currentLiveOpsEvent, liveOpsCountdownText } from './liveOpsEvents'

// Dismissals outlive a render in storage, so one left behind would hide the same event's banner in
// a later test.
afterEach(() => {
  cleanup()
  localStorage.clear()
  vi.useRealTimers()
})

// The first two rows straddle the end of the festival by one millisecond. In the last two, Monsoon
// Week is already running before Grand Opening Week ends, but it is returned only once the earlier
// event is over. With no active event the result is null, which `?.id` turns into undefined.
test.each([
  ['2026-06-01T23:59:59.999Z', 'evt-2026-05-saffron-festival'],
  ['2026-06-02T00:00:00Z', undefined],
  ['2026-06-19T23:59:59.999Z', 'evt-2026-06-grand-opening'],
  ['2026-06-20T00:00:00Z', 'evt-2026-06-monsoon-week'],
])('at %s the current event is %s', (now, id) => expect(currentLiveOpsEvent(Date.parse(now))?.id).toBe(id))

test('of two events the earlier one is shown, and events with invalid times never are', () => {
  const [launch, festival] = LIVEOPS_BANNER_EVENTS
  // Starts before the launch event and is still active with it, but comes after it in the list
  // below. The test therefore fails if list order decides instead of the start time.
  const longer = { ...festival!, startsAtIso: '2026-04-30T00:00:00Z', endsAtIso: '2026-06-30T00:00:00Z' }
  const invalidEvent = { ...launch!, startsAtIso: 'soon' }
  expect(currentLiveOpsEvent(Date.parse('2026-06-15T00:00:00Z'), [invalidEvent, launch!, longer])).toBe(longer)
})

const MINUTE = 60_000
// Both units are rounded down: one minute less than 48 hours is 47 full hours, hence 1 day. 90
// minutes count as one hour, and 59 as none.
test.each([
  [48 * 60, '2 days remaining'],
  [48 * 60 - 1, '1 day remaining'],
  [24 * 60 - 1, '23 hours remaining'],
  [90, 'Final hour'],
  [59, 'Closing soon'],
  [-5, 'Closing soon'],
])('%d minutes before the end: %s', (minutes, text) => {
  const endsAtIso = '2026-06-01T23:59:59Z'
  expect(liveOpsCountdownText({ endsAtIso }, Date.parse(endsAtIso) - minutes * MINUTE)).toBe(text)
})

test('a dismissed banner stays hidden, and the next event shows a new one', () => {
  // Removes the earlier render first, so each call mounts a new banner that has to read the
  // dismissal from storage again.
  const open = (now: string, hideDismiss = false) => {
    cleanup()
    vi.useFakeTimers({ now: Date.parse(now) })
    render(<LiveOpsEventBanner hideDismiss={hideDismiss} />, { wrapper: MemoryRouter })
    return screen.queryByTestId('liveops-event-banner')
  }
  expect(open('2026-05-23T00:00:00Z')?.dataset.eventPalette).toBe('saffron')
  expect(screen.getByTestId('liveops-event-banner-cta').getAttribute('href')).toBe('/decks')
  fireEvent.click(screen.getByTestId('liveops-event-banner-dismiss'))
  expect(screen.queryByTestId('liveops-event-banner')).toBeNull()
  expect(open('2026-05-24T00:00:00Z', true)).toBeNull()
  expect(open('2026-06-20T00:00:00Z', true)?.dataset.eventId).toBe('evt-2026-06-monsoon-week')
  expect(screen.queryByTestId('liveops-event-banner-dismiss')).toBeNull()
})
