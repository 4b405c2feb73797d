// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PRACTICE_TURN_SECONDS } from '../../engine/match/matchSettings'
import { LOBBY_MODES } from '../../lobby/hub/modes'
import { clearLearn304Progress, readLearn304Progress, saveLearn304Progress } from '../tutorial/learn304Progress'
import { Learn304Page } from './Learn304Page'
import { Learn304TutorialPage } from './Learn304TutorialPage'

// Progress lives in `localStorage` and would otherwise leak from one test into the next.
beforeEach(() => {
  localStorage.clear()
  clearLearn304Progress()
})
afterEach(() => {
  cleanup()
  // Removes the stubbed `confirm`, so that later tests do not inherit its answer.
  vi.unstubAllGlobals()
})

/**
 * Renders the two tutorial routes in a memory router. Any other path shows a placeholder, so
 * leaving the tutorial for the lobby or the game needs no real page.
 */
function open(path: string) {
  const otherPage = { path: '*', element: <p>elsewhere</p> }
  const router = createMemoryRouter(
    [
      { path: '/learn-304', element: <Learn304Page /> },
      { path: '/learn-304/tutorial', element: <Learn304TutorialPage /> },
      otherPage,
    ],
    { initialEntries: [path] },
  )
  render(<RouterProvider router={router} />)
  // Returned as a function because the location must be read after the clicks, not at the time of
  // opening.
  return () => router.state.location.pathname + router.state.location.search
}
const press = (id: string) => fireEvent.click(screen.getByTestId(id))
const frame = () => Number(screen.getByTestId('l304-engine-stage').dataset.frameIndex)
/**
 * Leaves out `updatedAt`, which changes with time, and stays null when nothing is saved.
 */
const progress = () => {
  const saved = readLearn304Progress()
  return saved && [saved.step, saved.status]
}

// The saved step counts from 0 and the label from 1, so step 11 reads "Step 12 of 38".
it('offers to resume at the last position or to restart', () => {
  saveLearn304Progress(11, 'in_progress')
  open('/learn-304')
  expect(screen.getByTestId('learn-304-resume').textContent).toContain('Step 12 of 38')
  press('learn-304-resume')
  expect(frame()).toBe(11)
  // Unmounts the first page, as two mounted pages would make the test ids ambiguous.
  cleanup()

  open('/learn-304')
  press('learn-304-restart')
  expect([frame(), progress()]).toEqual([0, [0, 'in_progress']])
})

it('shows the same time per move for practice as the lobby', () => {
  open('/learn-304')
  expect(screen.getByTestId('learn-304-practice-table').textContent).toContain(`${PRACTICE_TURN_SECONDS} s per move`)
  expect(LOBBY_MODES.find(({ id }) => id === 'learn')?.status).toContain(`${PRACTICE_TURN_SECONDS}s/move`)
})

it.each(['completed', 'skipped'] as const)('starts a %s tutorial from the beginning', (status) => {
  saveLearn304Progress(20, status)
  open('/learn-304')
  expect(screen.queryByTestId('learn-304-resume')).toBeNull()
  expect(screen.getByTestId('learn-304-restart')).toBeTruthy()
  press('learn-304-start')
  expect(frame()).toBe(0)
})

// Steps outside the range are clamped: 52 becomes the last frame, 37, and -1 becomes 0. An unknown
// status discards the saved step. A known focus wins over the saved step, while an unknown one
// falls back to it.
it.each([
  ['{"step":52,"status":"in_progress","updatedAt":""}', '', 37],
  ['{"step":-1,"status":"in_progress","updatedAt":""}', '', 0],
  ['{"step":5,"status":"paused","updatedAt":""}', '', 0],
  ['{"step":5,"status":"in_progress","updatedAt":""}', '?focus=t2-winner', 22],
  ['{"step":5,"status":"in_progress","updatedAt":""}', '?focus=nothing', 5],
])('with the saved progress %s the URL %s opens frame %i', (stored, search, index) => {
  // Written as raw text, so that invalid steps and statuses reach the reading code unchanged.
  localStorage.setItem('velmora304.learn304TutorialProgress.v1', stored)
  open(`/learn-304/tutorial${search}`)
  expect([frame(), progress()]).toEqual([index, [index, 'in_progress']])
})

// The guide opens at frame 2 and moves on by one, yet neither the saved step nor the status may
// change.
it.each([
  [20, 'in_progress', 'back-to-lobby'],
  [20, 'in_progress', 'skip'],
  [37, 'completed', 'back-to-lobby'],
] as const)('opening the card points keeps the progress %i (%s) after leaving by %s', (step, status, exitButton) => {
  vi.stubGlobal('confirm', () => true)
  saveLearn304Progress(step, status)
  open('/learn-304')
  press('learn-304-points-guide')
  expect(frame()).toBe(2)
  press('l304v2-coach-continue')
  press(`l304v2-coach-${exitButton}`)
  expect(progress()).toEqual([step, status])
})

it('asks for confirmation before skipping, and saves the status', () => {
  // One mock serves both answers: a refusal leaves the URL and the status alone, then consent
  // saves `skipped`.
  const confirm = vi.fn(() => false)
  vi.stubGlobal('confirm', confirm)
  const where = open('/learn-304/tutorial?focus=trick-3')
  press('l304v2-coach-skip')
  expect([where(), progress()]).toEqual(['/learn-304/tutorial?focus=trick-3', [23, 'in_progress']])
  confirm.mockReturnValue(true)
  press('l304v2-coach-skip')
  expect([where(), progress()]).toEqual(['/learn-304', [23, 'skipped']])
  cleanup()

  // Frame 37 is the last one; finishing there leads to the game.
  const later = open('/learn-304/tutorial?focus=finish')
  press('l304v2-coach-finish')
  expect([later(), progress()]).toEqual(['/game', [37, 'completed']])
})
