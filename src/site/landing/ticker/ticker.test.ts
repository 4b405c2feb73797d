import { expect, test } from 'vitest'
import { estimateOnlinePlayers } from './estimateOnlinePlayers'
import { buildTickerItems, relativeStartText } from './tickerItems'

const keysAt = (iso: string) => buildTickerItems(new Date(iso).toISOString()).map(({ key }) => key)
const CUPS = ['daily-cup', 'weekly-royale']

test.each([
  ['2026-07-30T00:00Z', CUPS],
  ['2026-07-22T00:00Z', CUPS],
  ['2026-07-21T23:59:59.999Z', [...CUPS, 'recent-summer_streak_2026']],
  ['2026-11-10T00:00Z', ['live-diwali_cup_2026', ...CUPS]],
  ['2026-10-25T00:00Z', ['up-diwali_cup_2026', ...CUPS]],
  ['2026-10-24T23:59:59.999Z', CUPS],
])('at %s the ticker shows %j', (iso, keys) => {
  expect(keysAt(iso)).toEqual(keys)
})

test.each([
  [0.5, 'in 0 min'],
  [59, 'in 59 min'],
  [60, 'in 1 h'],
  [61, 'in 1 h 1 min'],
  [1439, 'in 23 h 59 min'],
  [1440, 'tomorrow'],
  [2879, 'tomorrow'],
  [2880, 'in 2 days'],
  [0, 'starting'],
  [-5, 'starting'],
])('%d minutes ahead reads "%s"', (minutes, text) => {
  const now = Date.parse('2026-06-13T12:00Z')
  expect(relativeStartText(new Date(now + minutes * 60_000).toISOString(), new Date(now).toISOString())).toBe(text)
})

test.each([
  [0, 0, 8383],
  [5, -1, 5212],
  [12, 1, 9656],
  [17, 0.5, 12_793],
  [17, 5, 12_818],
])('at %d h UTC with a jitter of %d the estimate is %d', (hour, jitter, figure) => {
  expect(estimateOnlinePlayers(hour, jitter)).toBe(figure)
})
