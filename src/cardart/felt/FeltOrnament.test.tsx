/*
 * Checks the star's geometry, the exchangeable monogram and the class name by comparing strings of
 * static markup.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'
import { FeltOrnament } from './FeltOrnament'
import { FELT_WORDS } from './feltLettering'
import { feltStarPath } from './feltStarPath'

test('the star has long rays on the axes and short ones between them', () => {
  // The lookbehind splits after each `Z` but keeps the letter, so every piece is a complete ray.
  const rays = feltStarPath(120, 70, 14).split(/(?<=Z) /)
  expect(rays).toHaveLength(8)
  expect(rays[0]).toBe('M14.00,0.00 L0.00,-120.00 L-14.00,0.00 Z')
  // At 45 degrees, the half base 14 becomes 9.90 and the length 70 becomes 49.50 on each axis.
  expect(rays[1]).toBe('M9.90,9.90 L49.50,-49.50 L-9.90,-9.90 Z')
  expect(rays[2]).toBe('M0.00,14.00 L120.00,0.00 L0.00,-14.00 Z')
})

test('for another game only the monogram differs', () => {
  const defaultOrnament = renderToStaticMarkup(<FeltOrnament />)
  const kestaniOrnament = renderToStaticMarkup(<FeltOrnament letter="K" numeral="29" />)
  expect(kestaniOrnament).toBe(
    defaultOrnament.replaceAll(FELT_WORDS.V, FELT_WORDS.K).replaceAll(FELT_WORDS['304'], FELT_WORDS['29']),
  )
  // Without this line, the test would also pass if the paths of the words were identical.
  expect(kestaniOrnament).not.toBe(defaultOrnament)
})

test("the caller's class name is appended", () => {
  expect(renderToStaticMarkup(<FeltOrnament />)).toContain('class="pt-felt-ornament"')
  expect(renderToStaticMarkup(<FeltOrnament className="soft" />)).toContain('class="pt-felt-ornament soft"')
})
