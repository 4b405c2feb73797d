/*
 * Checks the number of angles and the two outermost ones, not those in between.
 */
import { expect, it } from 'vitest'
import { fanAngles } from './fanLayout'

// Eight cards normally span 4.2 * 7 = 29.4 degrees, half on each side.
it.each([
  { count: 1, picking: false, outermost: 0 },
  { count: 8, picking: false, outermost: 14.7 },
  { count: 4, picking: true, outermost: 12.6 },
  { count: 8, picking: true, outermost: 18 },
])('spreads $count cards evenly to $outermost degrees (picking: $picking)', ({ count, picking, outermost }) => {
  const angles = fanAngles(count, picking)
  expect(angles).toHaveLength(count)
  expect(angles[0]).toBeCloseTo(-outermost)
  expect(angles.at(-1)).toBeCloseTo(outermost)
})
