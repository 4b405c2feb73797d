/*
 * Checks the angles of a fan's cards and the strips in which a press reaches each card, using
 * plain boxes instead of rendered elements.
 */
import { expect, it } from 'vitest'
import { fanAngles } from './fanLayout'
import { hitStrips } from './hitStrips'

// In the last case, 8.4 * 7 = 58.8 degrees is capped at 36, which leaves 18 on each side.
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

const card = (id: string, left: number, top = 200) => ({ id, box: { left, top, width: 100, height: 150 } })

it('shares the fan out between its cards, in artboard units', () => {
  const fan = { left: 50, top: 100, width: 932, height: 120 }
  const hidden = { id: 'hidden', box: { left: 0, top: 0, width: 0, height: 0 } }
  // The centres are 150 and 190, so the strips meet at 170, which gives (170 - 50) / 2 = 60. The
  // card without a size is dropped.
  const strips = hitStrips([card('b', 140), hidden, card('a', 100, 210)], fan, 2)
  expect(strips).toEqual([
    { id: 'a', leftPx: 38, widthPx: 22, topPx: 47, heightPx: 86 },
    { id: 'b', leftPx: 60, widthPx: 22, topPx: 47, heightPx: 86 },
  ])
  expect(hitStrips([card('only', 100)], fan, 1)[0]).toMatchObject({ leftPx: 76, widthPx: 48 })
  expect(hitStrips([hidden], fan, 1)).toEqual([])
})
