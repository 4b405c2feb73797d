// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { EntryConfirmModal } from './EntryConfirmModal'

// The queries search the whole document by test id, so a dialog left over from an earlier test
// would make them ambiguous.
afterEach(cleanup)

/**
 * These mocks are shared and not reset between tests, so their call counts add up across the file.
 */
const actions = { onConfirm: vi.fn(), onCancel: vi.fn(), onTopUp: vi.fn() }
/**
 * By default the balance equals the fee, which is just enough to enter. The overrides are spread
 * last so that they win over these defaults.
 */
const renderModal = (otherProps: Partial<Parameters<typeof EntryConfirmModal>[0]>) =>
  render(
    <EntryConfirmModal
      open
      eventTitle="Test Cup"
      phaseName="Open Round"
      coins={2500}
      costCoins={2500}
      {...actions}
      {...otherProps}
    />,
  )
/**
 * Gives undefined if the element is absent, which lets one assertion cover both texts and missing
 * parts.
 */
const text = (id: string) => screen.queryByTestId(`entry-confirm-${id}`)?.textContent

test('players with enough coins can confirm, and others see how many coins are missing', () => {
  renderModal({})
  expect(text('after')).toBe('After0')
  expect(text('submit')).toBe('Confirm · 2,500 🪙')
  fireEvent.click(screen.getByTestId('entry-confirm-submit'))
  expect(actions.onConfirm).toHaveBeenCalledOnce()
  cleanup()
  // 1,000 coins minus a fee of 2,500 leaves −1,500, so the dialog offers the store instead of the
  // confirm button.
  renderModal({ coins: 1000 })
  expect(text('after')).toBe('After−1,500')
  expect(text('message')).toBe(
    'You need 1,500 more Velmora Coins to enter open round. The Daily Bonus, the daily wheel and matches bring coins.',
  )
  expect([text('submit'), text('top-up')]).toEqual([undefined, 'Go to Coin Store →'])
  cleanup()
  // An error message replaces the text about missing coins, but the button still depends on the
  // balance.
  renderModal({ coins: 1000, errorMessage: 'Refused' })
  expect([text('error'), text('top-up')]).toEqual(['Refused', 'Go to Coin Store →'])
})

test('a guest must sign in and sees nothing about coins', () => {
  const onSignIn = vi.fn()
  // With onSignIn set, the shortage of coins leads to the sign-in text and button instead of the
  // store.
  renderModal({ coins: 1000, onSignIn })
  expect(text('error')).toBe('Sign in to enter — guests can preview only.')
  fireEvent.click(screen.getByTestId('entry-confirm-sign-in'))
  expect(onSignIn).toHaveBeenCalledOnce()
})

test('with a notice there is nothing to confirm, and buttons are disabled during the request', () => {
  renderModal({ notice: "This phase isn't accepting entries." })
  expect([text('notice'), text('cost-row'), text('submit'), text('cancel')]).toEqual([
    "This phase isn't accepting entries.",
    undefined,
    undefined,
    'Close',
  ])
  cleanup()
  renderModal({ submitting: true })
  expect(text('submit')).toContain('Entering…')
  // getAllByRole throws if it finds no button, so this loop cannot pass without checking one.
  for (const button of screen.getAllByRole('button')) expect(button).toHaveProperty('disabled', true)
})
