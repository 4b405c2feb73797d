// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { saveKestaniTutorialProgress } from './kestaniTutorialProgress'
import { firstTutorialStep, placeAfter, placeAfterSkip } from './tutorialPlace'

// The cases below save progress for real, so storage is emptied to keep one case from reaching the
// next.
beforeEach(() => localStorage.clear())

test.each([
  ['card-points', 7, 'in_progress', 2],
  ['elsewhere', 7, 'in_progress', 7],
  [null, 12, 'in_progress', 9],
  [null, 3.7, 'in_progress', 3],
  [null, 5, 'completed', 0],
] as const)('with focus %s and step %d %s the lessons open at %d', (focus, step, status, opened) => {
  saveKestaniTutorialProgress({ step, status })
  expect(firstTutorialStep(focus)).toBe(opened)
})

/**
 * The kinds of visit that most cases share. The look-up without a record needs both flags set and
 * therefore spells out its own object.
 */
const OPENING = { isLookUp: false, isOpening: true }
const READING = { isLookUp: false, isOpening: false }
const LOOKING_UP = { isLookUp: true, isOpening: false }

test.each([
  ['a first visit begins', null, 0, OPENING, { step: 0, status: 'in_progress' }],
  [
    'a look-up without a record is a beginning',
    null,
    2,
    { isLookUp: true, isOpening: true },
    { step: 2, status: 'in_progress' },
  ],
  [
    'a look-up keeps a later place',
    { step: 7, status: 'in_progress' },
    3,
    LOOKING_UP,
    { step: 7, status: 'in_progress' },
  ],
  ['opening reopens nothing', { step: 4, status: 'skipped' }, 0, OPENING, { step: 4, status: 'skipped' }],
  ['who is done stays done', { step: 9, status: 'completed' }, 1, READING, { step: 9, status: 'completed' }],
  ['reading back counts', { step: 7, status: 'in_progress' }, 6, READING, { step: 6, status: 'in_progress' }],
] as const)('%s', (_, saved, step, visit, after) => expect(placeAfter(saved, step, visit)).toEqual(after))

// Every case skips at step 3, which is fixed in the call, so only the first expects that number in
// the result.
test.each([
  ['the course ends where it is skipped', { step: 7, status: 'in_progress' }, false, { step: 3, status: 'skipped' }],
  [
    'a look-up leaves a later place alone',
    { step: 7, status: 'in_progress' },
    true,
    { step: 7, status: 'in_progress' },
  ],
  ['who is done stays done', { step: 9, status: 'completed' }, false, { step: 9, status: 'completed' }],
] as const)('Skip: %s', (_, saved, isLookUp, after) => expect(placeAfterSkip(saved, 3, isLookUp)).toEqual(after))
