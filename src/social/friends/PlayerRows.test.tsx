// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { PlayerRow } from './PlayerRow'
import { PlayerRows } from './PlayerRows'
import { RowButton } from './RowButton'

/**
 * The list sits in a tab panel because `PlayerRows` looks for the closest one when no row is left
 * to focus.
 */
const page = (names: readonly string[], busy?: string) => (
  <div role="tabpanel">
    <PlayerRows label="Incoming" testId="rows">
      {names.map((name) => (
        <PlayerRow key={name} name={name} avatarUrl={null}>
          <RowButton busy={busy === name}>{`Accept ${name}`}</RowButton>
        </PlayerRow>
      ))}
    </PlayerRows>
  </div>
)
const focusedText = () => document.activeElement?.textContent

test('accepting with the keyboard keeps the position in the list, and a second key press does not accept the next request', () => {
  const { rerender } = render(page(['Ann', 'Bea']))
  const accept = screen.getByRole('button', { name: 'Accept Ann' })
  accept.focus()
  // A busy button is only marked with `aria-disabled`, so it can keep the focus.
  rerender(page(['Ann', 'Bea'], 'Ann'))
  expect(document.activeElement).toBe(accept)
  // Row 0 disappears, so the new row 0 gets the focus.
  rerender(page(['Bea']))
  expect(focusedText()).toContain('Bea')
  // Enter on a list item presses no button.
  expect(document.activeElement?.tagName).toBe('LI')
  // The focused row itself is removed now.
  rerender(page([]))
  expect(document.activeElement).toBe(screen.getByRole('tabpanel'))
})
