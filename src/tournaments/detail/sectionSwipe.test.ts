/*
 * Replays pointer movements through beginDrag and moveDrag and hands the resulting drag to
 * sectionAfterSwipe or dragOffset. The cases pin down the distance threshold, the axis lock and
 * the limits at both ends of three sections. No DOM is needed, because a drag is a plain value.
 */
import { expect, test } from 'vitest'
import { beginDrag, dragOffset, moveDrag, sectionAfterSwipe } from './sectionSwipe'

/**
 * Each pair is the total offset from the start at (100, 100), not a step from the previous pair,
 * because moveDrag measures from startX and startY.
 */
const drag = (...moves: [dx: number, dy: number][]) =>
  moves.reduce((drag, [dx, dy]) => moveDrag(drag, 100 + dx, 100 + dy), beginDrag(100, 100))

// The threshold is the larger of 36 px and 18 percent of the width. At 873 that is 157.14 px, so
// 150 stays and 160 changes the section. A width of 0 counts as 1, which leaves 36 px, so 37 is
// enough.
test.each([
  { what: 'less than 18 percent of the width', moves: [[-150, 3]], width: 873, from: 0, to: 0 },
  { what: 'more than 18 percent, to the left', moves: [[-160, 3]], width: 873, from: 0, to: 1 },
  { what: 'more than 18 percent, to the right', moves: [[160, 3]], width: 873, from: 1, to: 0 },
  { what: 'exactly the threshold', moves: [[-36, 0]], width: 200, from: 0, to: 0 },
  { what: 'unknown width', moves: [[-37, 0]], width: 0, from: 1, to: 2 },
  {
    what: 'first diagonally, then to the left',
    moves: [
      [-9, 9],
      [-90, 9],
    ],
    width: 200,
    from: 0,
    to: 1,
  },
  {
    what: 'first downwards, then to the left',
    moves: [
      [0, 9],
      [-190, 9],
    ],
    width: 200,
    from: 0,
    to: 0,
  },
  { what: 'beyond the last section', moves: [[-190, 0]], width: 200, from: 2, to: 2 },
] as const)('$what: from $from to $to', ({ moves, width, from, to }) => {
  expect(sectionAfterSwipe(drag(...moves.map(([dx, dy]): [number, number] => [dx, dy])), width, from, 3)).toBe(to)
})

test('the sections move with the swipe, and less beyond the first and last one', () => {
  expect(dragOffset(drag([100, 0]), 1, 3)).toBe(100)
  expect(dragOffset(drag([100, 0]), 0, 3)).toBe(35)
  expect(dragOffset(drag([-100, 0]), 2, 3)).toBe(-35)
  // The first move locks the axis to y, so the later 100 px sideways count for nothing.
  expect(dragOffset(drag([0, 9], [100, 9]), 1, 3)).toBe(0)
  expect(dragOffset(drag([8, 0]), 1, 3)).toBe(0)
})
