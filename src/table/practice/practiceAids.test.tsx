// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { isMatchMode, isPracticeMode } from '../../engine/practice/matchMode'
import { practiceTipFor } from '../../engine/practice/practiceTips'
import { areLocalMatchesPaused } from '../match/pauseLocalMatches'
import { CardPointsHelper } from './CardPointsHelper'
import { PracticeHint } from './PracticeHint'

// Unmounting also removes what a portal has put into the body, so the next test does not find it.
afterEach(cleanup)

// The names are compared with their case: "Practice" counts as neither mode, and neither does an
// empty query.
it.each([
  ['mode=practice', true, false],
  ['mode=practice_beginner', true, false],
  ['mode=Practice', false, false],
  ['mode=match', false, true],
  ['', false, false],
])('reads the mode of "%s"', (query, practice, match) => {
  const params = new URLSearchParams(query)
  expect([isPracticeMode(params), isMatchMode(params)]).toEqual([practice, match])
})

it('the tip matches the phase, and some phases have none', () => {
  const { rerender } = render(<PracticeHint hintKey={practiceTipFor('FIRST_OUTBID')} />)
  expect(screen.getByRole('status').textContent).toContain('Pass is available only when bidding is optional.')
  // Hearts were led and the hand holds only spades, so the tip is about the missing suit.
  const defends = { ledSuit: 'hearts', hand: [{ suit: 'spades' }], trick: [] } as const
  rerender(<PracticeHint hintKey={practiceTipFor('PLAYING', defends)} />)
  expect(screen.getByRole('status').textContent).toContain('You do not have the led suit')
  // The hand is unchanged, but a heart now lies in the trick at the bottom position, and the tip
  // must change with it.
  const followed = { ...defends, trick: [{ position: 'bottom', card: { suit: 'hearts' } }] } as const
  rerender(<PracticeHint hintKey={practiceTipFor('PLAYING', followed)} />)
  expect(screen.getByRole('status').textContent).toContain('Follow the led suit')
  // Every object inherits `toString`, so a careless lookup would accept it as a tip key.
  for (const phaseWithoutTip of [practiceTipFor('SCORECARD'), 'toString']) {
    rerender(<PracticeHint hintKey={phaseWithoutTip} />)
    expect(screen.queryByRole('status')).toBeNull()
  }
})

describe('the card points reference', () => {
  /** Waits for the panel, which is loaded on demand. */
  const waitForImport = () => act(() => vi.dynamicImportSettled())
  // Uses a query that returns null instead of throwing, because the panel is absent in half of the
  // checks.
  const isOpen = () => screen.queryByRole('dialog', { name: 'Card points reference' }) !== null
  const chip = () => screen.getByRole('button', { name: 'Open card points reference' })

  it('opens with the chip; closes with the chip, a click outside, the button or Escape; and pauses the match', async () => {
    render(<CardPointsHelper />)
    // Escape before the first opening must change nothing; the first pass of the loop confirms
    // that.
    fireEvent.keyDown(window, { key: 'Escape' })
    // Each way is a function, so its element is looked up only when the panel is open.
    const ways = [
      () => fireEvent.click(chip()),
      () => fireEvent.click(screen.getByTestId('practice-card-points-helper-backdrop')),
      () => fireEvent.click(screen.getByRole('button', { name: 'Close card points reference' })),
      () => fireEvent.keyDown(window, { key: 'Escape' }),
    ]
    for (const close of ways) {
      // From the second pass on, this also proves that the previous way closed the panel and ended
      // the pause.
      expect([isOpen(), areLocalMatchesPaused()]).toEqual([false, false])
      fireEvent.click(chip())
      // The click only starts the import; the dialog can be found once that has settled.
      await waitForImport()
      expect([isOpen(), areLocalMatchesPaused()]).toEqual([true, true])
      expect(chip().getAttribute('aria-expanded')).toBe('true')
      close()
    }
    // The last way has no further pass to check it, so it is checked here.
    expect(isOpen()).toBe(false)
  })

  it('lists the points of every rank', async () => {
    render(<CardPointsHelper defaultOpen />)
    await waitForImport()
    // The three spans of a row join into one text, such as "J=30". The comparison covers the order
    // of the ranks as well.
    const rows = [...screen.getByTestId('practice-card-points-helper-body').children].map((row) => row.textContent)
    expect(rows).toEqual(['J=30', '9=20', 'A=11', '10=10', 'K=3', 'Q=2', '8=0', '7=0'])
  })
})
