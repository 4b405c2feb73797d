// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS } from '../../engine/view/tableView'
import { CornerControls } from './CornerControls'

// Unmounts the controls, so that the queries of the next test do not find buttons of this one.
afterEach(cleanup)

const glyphs = [
  { glyph: '👏', label: 'Applause' },
  { glyph: '🔥', label: 'Nice play' },
]

it('the reaction button needs reactions, and clicks in the tray do not reach the table', () => {
  const onTable = vi.fn()
  const onSelectReaction = vi.fn()
  const props = { on: NOOP_TABLE_HANDLERS, reactionTrayOpen: true, onSelectReaction }
  // The tray is marked as open here, but without reactions neither the tray nor the reaction and
  // chat buttons appear.
  const { rerender } = render(<CornerControls {...props} />)
  expect(screen.getAllByRole('button').map((button) => button.dataset.testid)).toEqual([
    'corner-settings',
    'corner-mute',
    'corner-exit',
  ])
  rerender(
    // biome-ignore lint/a11y/noStaticElementInteractions: stands for the table
    // biome-ignore lint/a11y/useKeyWithClickEvents: stands for the table
    <div onClick={onTable}>
      <CornerControls {...props} reactionGlyphs={glyphs} />
    </div>,
  )
  // React events bubble to the surrounding `div`, so its handler would run if the tray let the
  // click through.
  fireEvent.click(screen.getByRole('menuitem', { name: 'Applause' }))
  expect(onSelectReaction).toHaveBeenCalledExactlyOnceWith('👏')
  expect(onTable).not.toHaveBeenCalled()
})

it('the reactions take the focus while they are open, and return it to their button', () => {
  const controls = (reactionTrayOpen: boolean) => (
    <CornerControls
      on={NOOP_TABLE_HANDLERS}
      reactionGlyphs={glyphs}
      {...{ reactionTrayOpen, onSelectReaction: vi.fn() }}
    />
  )
  const { rerender } = render(controls(false))
  // The button must have the focus before the tray opens, otherwise the last check could not show
  // that the focus returns.
  screen.getByTestId('corner-emoji').focus()
  rerender(controls(true))
  // The first item has the focus on opening, and each arrow key moves it on. The third round
  // expects the first label again, which proves that the focus wraps around after the last item.
  for (const label of ['Applause', 'Nice play', 'Applause']) {
    expect(document.activeElement).toBe(screen.getByRole('menuitem', { name: label }))
    if (document.activeElement) fireEvent.keyDown(document.activeElement, { key: 'ArrowRight' })
  }
  rerender(controls(false))
  expect(document.activeElement).toBe(screen.getByTestId('corner-emoji'))
})
