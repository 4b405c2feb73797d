/*
 * Checks the wheel's geometry helpers against exact strings, so a change of direction or rounding
 * makes the test fail.
 */
import { expect, test } from 'vitest'
import { wheelLabelTransform, wheelSectorPath } from './kestaniWheel'

test('the first slot starts at the top and extends clockwise, with a centred label', () => {
  expect(wheelSectorPath(50, 50, 48, 0, 45)).toBe('M 50 50 L 50.000 2.000 A 48 48 0 0 1 83.941 16.059 Z')
  // The label sits at 0.62 of the radius, 29.76 units from the centre.
  expect(wheelLabelTransform(50, 50, 48, 22.5)).toBe('translate(61.389 22.505) rotate(22.500)')
})
