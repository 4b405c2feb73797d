/*
 * Checks that an event's day reads the same west and east of UTC.
 */
import { afterEach, expect, test } from 'vitest'
import { formatEventDate } from './festivalTexts'

const zone = process.env.TZ
afterEach(() => {
  // Assigning undefined to an environment variable would store the text "undefined", so an unset
  // zone has to be deleted.
  if (zone === undefined) delete process.env.TZ
  else process.env.TZ = zone
})

test.each(['America/Los_Angeles', 'Asia/Colombo'])('in the time zone %s an event has the same dates', (place) => {
  process.env.TZ = place
  // Proves that the zone took effect; in UTC the next check would pass without testing anything.
  expect(new Date('2026-06-15T00:00:00.000Z').getTimezoneOffset()).not.toBe(0)
  expect(formatEventDate('2026-06-15T00:00:00.000Z')).toContain('15')
})
