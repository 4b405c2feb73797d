// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Learn304Stage } from './Learn304Stage'
import { tutorialFrameIndex } from './tutorialScript'

/**
 * The tests share these mocks, so their recorded calls must be cleared before each test.
 */
const host = { onFrameChange: vi.fn(), onSkip: vi.fn(), onBackToLobby: vi.fn(), onFinish: vi.fn() }

beforeEach(() => {
  // Must come before rendering, so that the stage sets its timers on the fake clock.
  vi.useFakeTimers()
  vi.clearAllMocks()
})
afterEach(() => {
  // Unmounts first, while the fake clock that holds the stage's timers is still installed.
  cleanup()
  vi.useRealTimers()
})

/** Waits until the table has rendered all its parts, which takes several frames. */
function flushTimers() {
  // 4 × 40 = 160 ms, which is longer than the 120 ms the stage waits before it moves the focus,
  // but far shorter than any step that advances by itself.
  for (let frame = 0; frame < 4; frame++) act(() => vi.advanceTimersByTime(40))
}

async function openAt(id: string) {
  render(<Learn304Stage {...host} initialFrameIndex={tutorialFrameIndex(id)} reducedMotion />, {
    wrapper: MemoryRouter,
  })
  flushTimers()
  // The scorecard at the end of a hand is loaded on demand.
  await act(() => vi.dynamicImportSettled())
}
const current = () => screen.getByTestId('l304-engine-stage').dataset.frameId
const press = (...ids: string[]) => {
  for (const id of ids) fireEvent.click(screen.getByTestId(id))
}

// Each row holds the first step, presses that must not leave it, the press that does, and the step
// that follows. In the scorecard row nothing is pressed beforehand.
it.each([
  ['bid-player-70', ['bid-btn-80', 'pass-bid'], 'bid-btn-70', 'bid-closed'],
  ['trump-pick', ['hand-hit-S-10'], 'hand-hit-S-J', 'trump-locked'],
  ['high-ask-explain', ['bid-btn-120', 'confirm-bid'], 'l304v2-coach-continue', 'high-ask-call-120'],
  ['high-ask-call-120', ['bid-btn-150'], 'confirm-bid', 'high-ask-closed'],
  ['high-ask-closed', ['tcp-open'], 'tcp-closed', 't1-intro'],
  ['t1-player-A-diamonds', ['hand-hit-S-J'], 'hand-hit-D-J', 't1-after-p1'],
  ['t3-player-Q-clubs', ['hand-hit-C-9'], 'hand-hit-C-Q', 't3-after-p1'],
  ['scorecard', [], 'scorecard-skip', 'finish'],
])('frame %s advances only on the expected move', async (start, others, move, next) => {
  await openAt(start)
  press(...others)
  expect(current()).toBe(start)
  press(move)
  expect(current()).toBe(next)
  // Exactly two reports are expected, one for the first step and one for the next. A wrong press
  // must not report a step again.
  expect(host.onFrameChange.mock.calls.map(([index]) => index)).toEqual([start, next].map(tutorialFrameIndex))
})

it('moves the keyboard focus to the next move, on the table and in the coach', async () => {
  const focusedTestId = () => document.activeElement?.getAttribute('data-testid')
  await openAt('high-ask-explain')
  press('l304v2-coach-continue')
  flushTimers()
  expect(focusedTestId()).toBe('bid-btn-120')
  press('bid-btn-120')
  // No timers need to run here: the Continue button takes the focus in an effect, without the
  // delay used for the table.
  expect(focusedTestId()).toBe('l304v2-coach-continue')
  // The first press leaves high-ask-closed for t1-intro, the second goes on to the step where J♦
  // must be played.
  press('l304v2-coach-continue', 'l304v2-coach-continue')
  flushTimers()
  expect(focusedTestId()).toBe('hand-card-D-J')
})

it('advances by itself while the player only watches, but not under a dialog or after leaving', async () => {
  await openAt('trump-locked')
  press('corner-settings')
  // More than twice the 2200 ms of this step, so only the open dialog can hold it back.
  act(() => vi.advanceTimersByTime(5000))
  expect(current()).toBe('trump-locked')
  // The settings are loaded on demand, so their close button does not exist before this.
  await act(() => vi.dynamicImportSettled())
  press('table-settings-close')
  expect(screen.getByTestId('l304v2-coach-auto-banner').textContent).toBe('Watching · 8 / 38')
  // Closing the dialog starts the full wait again: 2150 ms is 50 short of 2200, and the next 100
  // ms pass it.
  act(() => vi.advanceTimersByTime(2150))
  expect(current()).toBe('trump-locked')
  act(() => vi.advanceTimersByTime(100))
  expect(current()).toBe('high-ask-explain')
  cleanup()
  // Leaving during a step must clear its timer, or it would fire after the stage is gone.
  expect(vi.getTimerCount()).toBe(0)
})

it('calls the parent page when the tutorial is finished', async () => {
  await openAt('finish')
  press('l304v2-coach-skip', 'l304v2-coach-back-to-lobby', 'corner-exit', 'l304v2-coach-finish')
  expect(current()).toBe('finish')
  // Two calls for the lobby, because the coach's button and the table's exit button share that
  // callback.
  expect([host.onSkip, host.onBackToLobby, host.onFinish].map((exit) => exit.mock.calls.length)).toEqual([1, 2, 1])
})
