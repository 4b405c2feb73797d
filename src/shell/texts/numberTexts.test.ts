/*
 * Compares `formatCount` with `toLocaleString` at group borders, for negative numbers and for
 * values that are not safe integers.
 */
import { expect, test } from 'vitest'
import { formatCount } from './numberTexts'

test('digits are grouped as by the browser', () => {
  for (const value of [0, 7, 999, 1000, 12500, 999999, 1234567, -100, -1500, 1e15, 1e21, 1234.5, Number.NaN])
    expect(formatCount(value)).toBe(value.toLocaleString('en-US'))
})
