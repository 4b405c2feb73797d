// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS } from '../../engine/view/tableView'
import { CornerControls } from './CornerControls'

afterEach(cleanup)

const glyphs = [{ glyph: '👏', label: 'Applause' }]

it('the reaction button needs reactions, and clicks in the tray do not reach the table', () => {
  const onTable = vi.fn()
  const onSelectReaction = vi.fn()
  const props = { on: NOOP_TABLE_HANDLERS, reactionTrayOpen: true, onSelectReaction }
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
  fireEvent.click(screen.getByRole('menuitem', { name: 'Applause' }))
  expect(onSelectReaction).toHaveBeenCalledExactlyOnceWith('👏')
  expect(onTable).not.toHaveBeenCalled()
})
