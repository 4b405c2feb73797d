import { afterEach, expect, test } from 'vitest'
import { FESTIVAL_EVENTS } from './festivalEvents'
import { festivalRewardText, formatEventDate } from './festivalTexts'

const zone = process.env.TZ
afterEach(() => {
  if (zone === undefined) delete process.env.TZ
  else process.env.TZ = zone
})

test.each(['America/Los_Angeles', 'Asia/Colombo'])('in %s an event has the same days as everywhere', (place) => {
  process.env.TZ = place
  expect(new Date('2026-06-15T00:00:00.000Z').getTimezoneOffset()).not.toBe(0)
  expect(formatEventDate('2026-06-15T00:00:00.000Z')).toContain('15')
})

test.each([
  ['diwali_cup_2026', '2,000 coins + in-game skin + title: Diwali Champion'],
  ['weekend_brawl_q1', '800 coins + title: Weekend Master'],
])('%s: %s', (id, text) => {
  expect(festivalRewardText(FESTIVAL_EVENTS.find((event) => event.id === id)!)).toBe(text)
})
