/*
 * Checks the festival filters against the real calendar at fixed times, so a change to the
 * calendar's dates can require new expectations here.
 */
import { expect, test } from 'vitest'
import { activeFestivalEvents, FESTIVAL_EVENTS, recentFestivalEvents, upcomingFestivalEvents } from './festivalEvents'

const ids = (events: readonly { id: string }[]) => events.map((event) => event.id)
const DAY = 86_400_000

// The times lie on both sides of the first and last moment of 13 to 17 January: both days count in
// full, in UTC.
test.each([
  ['2026-01-12T23:59:59.999Z', []],
  ['2026-01-13T00:00:00.000Z', ['pongal_cup_2026']],
  ['2026-01-17T23:59:59.999Z', ['pongal_cup_2026']],
  ['2026-01-18T00:00:00.000Z', []],
])('at %s the active festivals are %j', (now, activeIds) =>
  expect(ids(activeFestivalEvents(FESTIVAL_EVENTS, now))).toEqual(activeIds),
)

test('upcoming and recent events are limited to their time windows', () => {
  const june = '2026-06-01T00:00:00.000Z'
  expect(ids(upcomingFestivalEvents(FESTIVAL_EVENTS, june, 90 * DAY))).toEqual(['summer_streak_2026'])
  expect(ids(recentFestivalEvents(FESTIVAL_EVENTS, june, 30 * DAY))).toEqual(['vesak_calm_2026'])
  // The window includes its edge. Exactly 90 days before the start the event is listed; one
  // millisecond earlier it is not.
  const ninetyBefore = Date.parse('2026-09-01T00:00:00.000Z') - 90 * DAY
  const upcomingIdsAt = (ms: number) =>
    ids(upcomingFestivalEvents(FESTIVAL_EVENTS, new Date(ms).toISOString(), 90 * DAY))
  expect(upcomingIdsAt(ninetyBefore)).toContain('anniversary_2026')
  expect(upcomingIdsAt(ninetyBefore - 1)).not.toContain('anniversary_2026')
  // In the calendar Eid stands before the weekend event, although it starts later, so this order
  // also proves the sorting.
  expect(ids(upcomingFestivalEvents(FESTIVAL_EVENTS, '2026-01-01T00:00:00.000Z', 100 * DAY)).slice(0, 3)).toEqual([
    'pongal_cup_2026',
    'weekend_brawl_q1',
    'eid_celebration_2026',
  ])
})
