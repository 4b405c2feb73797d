// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS } from '../../engine/view/tableView'
import { CornerControls } from './CornerControls'

afterEach(cleanup)

const glyphs = [{ glyph: '👏', label: 'Applause' }]

it("presses the page's own settings and chat, and leaves for the settings page where there are none", () => {
  const pressed: string[] = []
  const leave = vi.spyOn(window.location, 'assign').mockImplementation(() => {})
  const page = (withControls: boolean) => (
    <>
      {withControls && <button type="button" data-testid="gprm-pt-settings" onClick={() => pressed.push('settings')} />}
      <button type="button" data-testid="private-chat-toggle" onClick={() => pressed.push('chat')} />
      <CornerControls on={NOOP_TABLE_HANDLERS} reactionGlyphs={glyphs} />
    </>
  )
  const { rerender } = render(page(true))
  fireEvent.click(screen.getByTestId('corner-settings'))
  fireEvent.click(screen.getByTestId('corner-chat'))
  expect(pressed).toEqual(['settings', 'chat'])
  expect(leave).not.toHaveBeenCalled()
  rerender(page(false))
  fireEvent.click(screen.getByTestId('corner-settings'))
  expect(leave).toHaveBeenCalledExactlyOnceWith('/settings')
})

it('offers reactions only where there are some, and keeps taps in the tray off the table', () => {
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
