// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { saveKestaniTutorialProgress } from './kestaniTutorialProgress'
import { firstTutorialStep, progressAfterSkip, progressAfterStep } from './tutorialProgress'

beforeEach(() => localStorage.clear())

// 'card-points' is the third lesson, hence index 2, whatever was saved. 'elsewhere' and null match
// no id, so the saved step counts: 12 is clamped to 9 and 3.7 is floored to 3. A completed
// tutorial ignores its saved 5 and opens at 0.
test.each([
  ['card-points', 7, 'in_progress', 2],
  ['elsewhere', 7, 'in_progress', 7],
  [null, 12, 'in_progress', 9],
  [null, 3.7, 'in_progress', 3],
  [null, 5, 'completed', 0],
] as const)('with focus %s and the saved step %d (%s) the tutorial opens step %d', (focus, step, status, opened) => {
  saveKestaniTutorialProgress({ step, status })
  expect(firstTutorialStep(focus)).toBe(opened)
})

/**
 * `isOpening` keeps any saved progress as it is; `isReview` keeps it only if the saved step is not
 * behind the one shown.
 */
const OPENING = { isReview: false, isOpening: true }
const READING = { isReview: false, isOpening: false }
const LOOKING_UP = { isReview: true, isOpening: false }

// With nothing saved, both flags fall through and the shown step is stored. A review of step 3
// keeps the saved 7, as 3 <= 7, whereas plain reading of step 6 replaces 7 with 6.
test.each([
  ['a first visit saves the first step', null, 0, OPENING, { step: 0, status: 'in_progress' }],
  [
    'opening a single lesson without saved progress saves that lesson',
    null,
    2,
    { isReview: true, isOpening: true },
    { step: 2, status: 'in_progress' },
  ],
  [
    'opening a single lesson keeps later progress',
    { step: 7, status: 'in_progress' },
    3,
    LOOKING_UP,
    { step: 7, status: 'in_progress' },
  ],
  [
    'opening the page keeps the status "skipped"',
    { step: 4, status: 'skipped' },
    0,
    OPENING,
    { step: 4, status: 'skipped' },
  ],
  [
    'a completed tutorial stays completed',
    { step: 9, status: 'completed' },
    1,
    READING,
    { step: 9, status: 'completed' },
  ],
  [
    'going back saves the earlier step',
    { step: 7, status: 'in_progress' },
    6,
    READING,
    { step: 6, status: 'in_progress' },
  ],
] as const)('%s', (_, saved, step, visit, after) => expect(progressAfterStep(saved, step, visit)).toEqual(after))

// The skip happens at step 3 each time. Without a review the later step 7 does not count and 3 is
// saved; the completed case returns before any comparison.
test.each([
  ['saves the skipped step', { step: 7, status: 'in_progress' }, false, { step: 3, status: 'skipped' }],
  [
    'skipping a single lesson keeps later progress',
    { step: 7, status: 'in_progress' },
    true,
    { step: 7, status: 'in_progress' },
  ],
  ['a completed tutorial stays completed', { step: 9, status: 'completed' }, false, { step: 9, status: 'completed' }],
] as const)('after skipping: %s', (_, saved, isReview, after) =>
  expect(progressAfterSkip(saved, 3, isReview)).toEqual(after),
)
