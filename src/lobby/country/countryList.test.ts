/*
 * Checks the size, order and codes of the parsed list, and how the lookup treats untidy input.
 */
import { expect, test } from 'vitest'
import { COUNTRY_LIST, countryLookup } from './countryList'

test('contains every official code once, sorted by English name', () => {
  const names = COUNTRY_LIST.map(({ name }) => name)
  expect(new Set(COUNTRY_LIST.map(({ code }) => code)).size).toBe(249)
  // Åland Islands in second place shows that accents do not affect the order. Sorted by character
  // code, it would come after Zimbabwe.
  expect([...names.slice(0, 4), ...names.slice(-3)]).toEqual([
    'Afghanistan',
    'Åland Islands',
    'Albania',
    'Algeria',
    'Yemen',
    'Zambia',
    'Zimbabwe',
  ])
  // `Intl.DisplayNames` returns no name for invalid country codes.
  const regionNames = new Intl.DisplayNames('en', { type: 'region', fallback: 'none' })
  expect(COUNTRY_LIST.filter(({ code }) => !regionNames.of(code))).toEqual([])
})

// Case and outer spaces are ignored, but a longer code is not shortened to a match.
test.each([
  ['LK', 'Sri Lanka'],
  [' lk ', 'Sri Lanka'],
  ['LKA', undefined],
  ['XX', undefined],
  ['', undefined],
  [null, undefined],
])('finds the country for %j: %s', (code, name) => expect(countryLookup(code)?.name).toBe(name))
