// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { EventScheduleHub } from './EventScheduleHub'

// Real timers are restored after each test, so the fake clock of one test cannot stop the next.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * Puts the router's current address into the document, where a test can read whether a click has
 * navigated.
 */
const CurrentUrl = () => {
  const { pathname, search } = useLocation()
  return <output data-testid="address">{pathname + search}</output>
}
/**
 * The empty map stands for loaded cups without entries. Props are spread after it, so a test can
 * replace it, even with an explicit undefined.
 */
const open = (props: Parameters<typeof EventScheduleHub>[0] = {}) =>
  render(
    <MemoryRouter initialEntries={['/tournaments']}>
      <EventScheduleHub cups={new Map()} {...props} />
      <CurrentUrl />
    </MemoryRouter>,
  )
const text = (id: string) => screen.getByTestId(id).textContent

// The three times fall before the open round, between two phases, and after the cup. In the second
// row the bracket starts at 14:00, four hours after 10:00, and the window strip already shows it.
test.each([
  ['2026-06-10T00:00:00Z', 'Opens in 3 days', 'upcoming', '13 Jun – 17 Jun UTC'],
  ['2026-06-18T10:00:00Z', 'Cup Bracket · in 4h', 'intermission', '18 Jun · 14:00–22:00 UTC'],
  ['2026-06-20T00:00:00Z', 'Closed', 'closed', '19 Jun · 18:00–22:00 UTC'],
])('at %s the status of the launch event is %s', (nowIso, label, state, window) => {
  open({ nowIso })
  expect(text('event-card-grand-opening-status')).toBe(label)
  expect(screen.getByTestId('event-card-grand-opening').dataset.statusState).toBe(state)
  expect(text('event-card-grand-opening-window-strip')).toBe(window)
})

test('until the cup is loaded, its card shows no prizes', () => {
  // Passing undefined overrides the empty map of `open`, which gives the state before the cups
  // have arrived.
  open({ nowIso: '2026-06-18T15:00:00Z', cups: undefined })
  expect(text('event-card-grand-opening-status')).toBe('Cup Bracket')
  expect(screen.queryByTestId('event-card-grand-opening-prize-pool')).toBeNull()
})

test('after the last cup the page says that the season has ended, and only paid prizes are shown', () => {
  open({ nowIso: '2026-06-29T21:00:00Z' })
  expect(text('event-schedule-title')).toBe('Live Tournament Schedule')
  // Removes the first render; otherwise both would be in the document and a lookup by test id
  // would find two elements.
  cleanup()
  const cup = { isCancelled: false, players: 24, prizePool: 57_000, isPaid: true }
  // Only one event gets a cup. Its paid pool is shown, while the other closed event has no known
  // pool and therefore no prize.
  open({ nowIso: '2026-06-30T00:00:00Z', cups: new Map([['fathers-day', cup]]) })
  expect(text('event-schedule-title')).toBe('The season has ended')
  expect(text('event-card-fathers-day-prize-pool')).toBe('Paid 57k 🪙')
  expect(screen.queryByTestId('event-card-poson-heritage-prize-stat')).toBeNull()
})

test('an open page updates when a phase starts, and its amounts have counted up', () => {
  vi.stubEnv('TZ', 'UTC')
  // Starts 90 minutes before the open round goes live at 06:00 UTC. The fake timers have to be in
  // place before the render, so that the page's own timers use them.
  vi.useFakeTimers({ now: Date.parse('2026-06-21T04:30:00.000Z') })
  open()
  expect(text('event-card-fathers-day-status')).toBe('Open Round · Today')
  // The amount starts at 0 and is followed directly by its label, as `textContent` adds no space
  // between elements.
  expect(text('event-card-fathers-day-prize-stat')).toBe('0Projected prize pool')
  act(() => void vi.advanceTimersByTime(800))
  expect(text('event-card-fathers-day-prize-stat')).toBe('304kProjected prize pool')
  // Nothing is rendered again by the test, so the new status must come from the page's own timer.
  act(() => void vi.advanceTimersByTime(90 * 60_000))
  expect(text('event-card-fathers-day-status')).toBe('Open Round · Live')
})

test('a card links to its event, or calls onSelectEvent', () => {
  open()
  fireEvent.click(screen.getByTestId('event-card-fathers-day-view-bracket'))
  expect(text('address')).toBe('/tournaments?event=fathers-day')
  cleanup()
  const onSelectEvent = vi.fn()
  open({ onSelectEvent })
  fireEvent.click(screen.getByTestId('event-card-fathers-day-view-bracket'))
  expect(onSelectEvent).toHaveBeenCalledWith('fathers-day')
  // The address is unchanged, which shows that the callback takes the place of the navigation.
  expect(text('address')).toBe('/tournaments')
})

test('arrows, dots and scrolling select the same card', () => {
  open()
  const row = screen.getByTestId('event-schedule-grid')
  // The test environment does no layout and would report a width of 0. With 400 pixels per card,
  // the third card starts at 800.
  Object.defineProperty(row, 'clientWidth', { value: 400 })
  const scrollTo = vi.spyOn(row, 'scrollTo').mockImplementation(() => {})
  // The scroll position is set by hand, because the mocked `scrollTo` moves nothing.
  const scrolledTo = (left: number) => {
    row.scrollLeft = left
    fireEvent.scroll(row)
  }
  const current = () =>
    [0, 1, 2].findIndex((dot) =>
      screen.getByTestId(`event-schedule-slider-dot-${dot}`).matches('[aria-current="true"]'),
    )
  expect(screen.getByTestId('event-schedule-slider-prev')).toHaveProperty('disabled', true)

  fireEvent.click(screen.getByTestId('event-schedule-slider-dot-2'))
  expect(scrollTo).toHaveBeenCalledWith({ left: 800, behavior: 'smooth' })
  // On the way to 800 the row passes 390, which is nearest to the second card. The selected dot
  // must stay on the target and not flicker through the cards between.
  scrolledTo(390)
  expect(current()).toBe(2)
  expect(screen.getByTestId('event-schedule-slider-next')).toHaveProperty('disabled', true)
  // Reaching the target ends the guided scroll, and from then on the position decides: 560 / 400 =
  // 1.4 gives the second card, 600 / 400 = 1.5 the third.
  scrolledTo(800)
  scrolledTo(560)
  expect(current()).toBe(1)
  scrolledTo(600)
  expect(current()).toBe(2)
})
