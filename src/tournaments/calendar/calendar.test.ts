import { existsSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { LAST_CUP_ENDS_AT } from '../../economy/catalogues/cupSeason'
import { findTournamentTemplate, TOURNAMENT_DEFINITIONS } from '../definitions/tournamentDefinitions'
import { EVENT_CALENDAR, findCalendarEvent } from './eventCalendar'
import { nextStatusChangeMs, phaseStatusAt } from './phaseStatus'
import { phaseStatusLabel } from './phaseStatusLabel'
import { phaseWindowLabel } from './phaseWindowLabel'

const findEventBySlug = (slug: string) => {
  const event = findCalendarEvent(slug)
  if (!event) throw new Error(`No event ${slug}`)
  return event
}

test.each([
  ['grand-opening', '2026-06-10T00:00:00.000Z', 'Opens in 3 days'],
  ['grand-opening', '2026-06-09T23:59:59.999Z', 'Opens in 4 days'],
  ['grand-opening', '2026-06-13T00:00:00.000Z', 'Open Round · Live'],
  ['grand-opening', '2026-06-17T23:59:00.000Z', 'Open Round · Live'],
  ['grand-opening', '2026-06-17T23:59:30.000Z', 'Cup Bracket · in 15h'],
  ['grand-opening', '2026-06-18T13:00:00.000Z', 'Cup Bracket · Starts soon'],
  ['grand-opening', '2026-06-19T22:00:00.000Z', 'Final Table · Live'],
  ['grand-opening', '2026-06-19T22:00:00.001Z', 'Closed'],
])('%s at %s: %s', (slug, now, label) => {
  expect(phaseStatusLabel(phaseStatusAt(findEventBySlug(slug), now), 'Closed').label).toBe(label)
})

test.each([
  ['UTC', '2026-06-21T00:00:00.000Z'],
  ['America/New_York', '2026-06-21T04:00:00.000Z'],
  ['Pacific/Kiritimati', '2026-06-20T10:00:00.000Z'],
])('in %s an event starts "today" from midnight, and each status changes on time', (zone, midnight) => {
  vi.stubEnv('TZ', zone)
  const event = findEventBySlug('fathers-day')
  let now = Date.parse('2026-06-18T12:00:00.000Z')
  const labelAt = (ms: number) => phaseStatusLabel(phaseStatusAt(event, new Date(ms).toISOString()), 'Closed').label
  expect(labelAt(Date.parse(midnight) - 1)).toBe('Open Round · Tomorrow')
  expect(labelAt(Date.parse(midnight))).toBe('Open Round · Today')
  const shownLabels = [labelAt(now)]
  for (;;) {
    const next = nextStatusChangeMs(event, new Date(now).toISOString())
    if (next === undefined) break
    expect(labelAt(next - 1)).toBe(labelAt(now))
    now = next
    shownLabels.push(labelAt(now))
  }
  expect(shownLabels).toEqual([
    'Opens in 3 days',
    'Opens in 2 days',
    'Open Round · Tomorrow',
    'Open Round · Today',
    'Open Round · Live',
    'Cup Bracket · in 2h',
    'Cup Bracket · Starts soon',
    'Cup Bracket · Live',
    'Final Table · in 2h',
    'Final Table · Starts soon',
    'Final Table · Live',
    'Closed',
  ])
})

test.each([
  ['2026-06-18T14:00:00Z', '2026-06-18T22:00:00Z', '18 Jun · 14:00–22:00 UTC'],
  ['2026-06-13T00:00:00Z', '2026-06-17T23:59:00Z', '13 Jun – 17 Jun UTC'],
  ['2026-06-18T23:00:00Z', '2026-06-19T01:00:00Z', '18 Jun – 19 Jun UTC'],
])('%s to %s is shown as %s', (startsAtIso, endsAtIso, label) => {
  expect(phaseWindowLabel({ startsAtIso, endsAtIso })).toBe(label)
})

test('an invalid time throws', () => {
  expect(() => phaseStatusAt(findEventBySlug('fathers-day'), 'soon')).toThrow('Invalid ISO date: soon')
})

test('the event catalogues are consistent', () => {
  expect(
    EVENT_CALENDAR.flatMap(({ phases }) => phases.map(({ endsAtIso }) => endsAtIso))
      .sort()
      .at(-1),
  ).toBe(LAST_CUP_ENDS_AT)
  for (const event of EVENT_CALENDAR) {
    expect(findTournamentTemplate(event.tournamentTemplateId), event.slug).toBeDefined()
    const phaseTimes = event.phases.flatMap((phase) => [phase.startsAtIso, phase.endsAtIso])
    expect([event.startsAtIso, ...phaseTimes, event.endsAtIso], event.slug).toEqual(
      [event.startsAtIso, ...phaseTimes, event.endsAtIso].sort(),
    )
  }
  // scripts/assets/eventArt.ts generates these pictures.
  const pictures = EVENT_CALENDAR.flatMap((event) => [
    event.heroImageWebp,
    event.heroImagePng,
    event.thumbWebp,
    event.thumbPng,
  ])
  expect(pictures.filter((picture) => !existsSync(`public${picture}`))).toEqual([])
  for (const { id, prizes, capacity, registration } of TOURNAMENT_DEFINITIONS) {
    const paidCoins = prizes.slots.reduce((sum, slot) => sum + slot.coins * slot.placements.length, 0)
    expect([id, paidCoins, registration.capacity]).toEqual([id, prizes.totalCoins, capacity])
  }
})
