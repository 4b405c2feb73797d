// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { type CalendarEvent, findCalendarEvent } from '../calendar/eventCalendar'
import type { OwnEntryState } from '../entry/ownCups'
import type { SeededCup } from '../liveBracket/useSeededCups'
import { compactNumberText } from '../prizes/coinTexts'
import { PHONE_LANDSCAPE } from './detailSections'
import { compactPrizeFigure } from './detailTexts'
import { EventDetailView } from './EventDetailView'

vi.mock('../liveBracket/LiveBracketPanel', () => ({
  LiveBracketPanel: ({ currentPhaseKey }: { currentPhaseKey: string | null }) => (
    <output data-testid="live-phase">{String(currentPhaseKey)}</output>
  ),
}))

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

const launchEvent = findCalendarEvent('grand-opening')!
const renderEvent = (nowIso: string, event: CalendarEvent = launchEvent, ownEntry?: OwnEntryState) => {
  const onEnter = vi.fn()
  render(<EventDetailView {...{ event, nowIso, ownEntry, onEnter }} cup={null} onBack={() => {}} />)
  return onEnter
}
const renderSeededEvent = (nowIso: string, event: CalendarEvent, cup: SeededCup, ownEntry?: OwnEntryState) =>
  render(<EventDetailView {...{ event, nowIso, cup, ownEntry }} onBack={() => {}} />)
const ENTRY_FEE_TEXT = `${compactNumberText(CUP_ENTRY_COINS)}/player`
const text = (id: string) => screen.queryByTestId(`event-detail-${id}`)?.textContent

test.each([
  ['2026-06-08T23:00:00Z', 'Opens in 5 days', `Pre-register${ENTRY_FEE_TEXT}`, 'open', 'Seeding opens 17 Jun UTC'],
  [
    '2026-06-14T00:00:00Z',
    'Open Round · Live',
    `Enter Open Round${ENTRY_FEE_TEXT}`,
    'open',
    'Seeding opens 17 Jun UTC',
  ],
  ['2026-06-18T04:00:00Z', 'Cup Bracket · in 10h', 'Cup Bracket · soon', 'cup', undefined],
  ['2026-06-19T18:00:00Z', 'Final Table · Live', 'Final Table · auto-advance', 'final', undefined],
  ['2026-06-20T00:00:00Z', 'Event closed', 'Event closed', null, undefined],
])('at %s: %s', (now, status, button, phaseKey, seeding) => {
  const onEnter = renderEvent(now)
  expect([text('status'), text('countdown'), text('enter')]).toEqual([status, status, button])
  expect(text('bracket-seeding-ribbon')).toBe(seeding)
  expect(screen.getByTestId('live-phase').textContent).toBe(String(phaseKey))
  const current = ['open', 'cup', 'final'].filter(
    (key) => screen.getByTestId(`event-detail-phase-${key}`).dataset.current === 'true',
  )
  expect(current).toEqual(phaseKey ? [phaseKey] : [])

  const enter = screen.getByTestId('event-detail-enter')
  expect(enter.dataset.disabled).toBe(String(button !== `Enter Open Round${ENTRY_FEE_TEXT}`))
  fireEvent.click(enter)
  expect(onEnter.mock.calls.map(([phase]) => phase.key)).toEqual(phaseKey === 'open' ? ['open'] : [])
})

test('a one-day event is seeded on that day, and its rules name the projected prize pool', () => {
  renderEvent('2026-06-21T07:00:00Z', { ...findCalendarEvent('fathers-day')!, entryCoinsPerPlayer: 2500 })
  expect(text('bracket-seeding-ribbon')).toBe('Seeding opens 21 Jun UTC')
  expect(text('header-stat')).toMatch(/^304KProjected Prize Pool/)
  expect(screen.getByTestId('event-detail-prize-3').getAttribute('aria-label')).toBe(
    '3rd place pair: 45,600 Velmora Coins, split equally between partners',
  )
  fireEvent.click(screen.getByTestId('event-detail-rules-btn'))
  expect(text('rules-drawer')).toContain('collected 320,000 · pool 304,000 · sink 16,000.')
  fireEvent.click(screen.getByTestId('event-detail-rules-close'))
  expect(text('rules-drawer')).toBeUndefined()
})

const refundedEntry: OwnEntryState = {
  kind: 'entered',
  isRefunded: true,
  isSeeded: true,
  match: null,
  finalRank: null,
  partner: null,
  prizeCoins: 0,
}

test.each([
  [refundedEntry, 'Cancelled', 'Entry refunded'],
  [{ kind: 'absent' }, 'Event closed', 'Event closed'],
] as const)('a cancelled cup for %j: %s', (ownEntry, status, step) => {
  renderSeededEvent(
    '2026-06-18T04:00:00Z',
    launchEvent,
    { isCancelled: true, players: 6, prizePool: null, isPaid: false },
    ownEntry,
  )
  expect([text('status'), text('enter')]).toEqual([status, step])
  expect([text('header-stat'), text('prize-pool-title')]).toEqual([status, 'No prizes were paid'])
  expect([text('bracket'), text('bracket-foot')], 'no rounds of a cup that nobody played').toEqual([
    undefined,
    undefined,
  ])
  expect(text('view')).not.toContain('64 pair')
})

test.each([
  ['2026-06-21T15:00:00Z', false, /^57KPrize Pool/, 'Prize pool · 57,000'],
  ['2026-06-22T15:00:00Z', true, /^57KPrizes Paid/, 'Prizes paid · 57,000'],
] as const)('at %s a seeded cup shows its actual prizes, paid: %s', (now, isPaid, prizeText, title) => {
  renderSeededEvent(now, findCalendarEvent('fathers-day')!, {
    isCancelled: false,
    players: 24,
    prizePool: 57_000,
    isPaid,
  })
  expect(text('header-stat')).toMatch(prizeText)
  expect([text('prize-pool-title'), text('prize-pool-note')]).toEqual([title, '24 players in the cup'])
  expect(text('prize-1')).toBe('1st29k 🪙')
  expect([text('bracket-r32'), text('bracket-r16')], 'only the rounds that are played').toEqual([
    undefined,
    'Round of 168 matches8 matches',
  ])
  expect(text('bracket-foot')).toBe('12 pairs in the cup · seeded by the Open Round')
  expect(text('fixtures')).toContain('Single-elim · 12 pairs')
  expect(text('view'), 'what could have been').not.toContain('64 pair')
  fireEvent.click(screen.getByTestId('event-detail-rules-btn'))
  expect(text('rules-drawer')).toContain('Per-pair payouts: 28,500 / 14,250 / 8,550 / 5,700.')
})

test.each([true, false])('swiping changes the section only on phones in landscape: %s', (isPhone) => {
  const media = window.matchMedia.bind(window)
  vi.spyOn(window, 'matchMedia').mockImplementation((query) => {
    const list = media(query)
    if (query === PHONE_LANDSCAPE) Object.defineProperty(list, 'matches', { value: isPhone })
    return list
  })
  renderEvent('2026-06-14T00:00:00Z')
  const track = screen.getByTestId('event-detail-fixtures').parentElement!
  const displayedTab = () => screen.getByTestId('event-detail-view').dataset.phoneTab
  const swipe = (end: 'pointerUp' | 'pointerCancel') => {
    fireEvent.pointerDown(track, { clientX: 300, clientY: 50 })
    fireEvent.pointerMove(track, { clientX: 200, clientY: 50 })
    expect(track.dataset.dragging).toBe(String(isPhone))
    fireEvent[end](track, { clientX: 200, clientY: 50 })
    expect(track.dataset.dragging).toBe('false')
  }
  swipe('pointerCancel')
  expect(displayedTab()).toBe('schedule')
  swipe('pointerUp')
  expect(displayedTab()).toBe(isPhone ? 'bracket' : 'schedule')
  fireEvent.click(screen.getByTestId('event-detail-phone-tab-rewards'))
  expect(displayedTab()).toBe('rewards')
  expect(screen.getByTestId('event-detail-fixtures').inert).toBe(isPhone)
  expect('phone' in screen.getByTestId('event-detail-view').dataset, 'attribute for the style sheets').toBe(isPhone)
})

test.each([
  [999, '999'],
  [999_999, '1000K'],
  [1_250_000, '1.3M'],
])('a prize pool of %d is shown as %s', (coins, prizeText) => expect(compactPrizeFigure(coins)).toBe(prizeText))
