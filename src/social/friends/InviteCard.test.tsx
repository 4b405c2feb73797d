// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { InviteCard } from './InviteCard'

test('an invitation waits for the referral code, and promises no coins if the code cannot be loaded', () => {
  const page = render(<InviteCard playerName="Ann" referral={undefined} />)
  const isEnabled = () =>
    ['friends-invite-share-btn', 'friends-invite-copy-btn'].map(
      (testId) => !screen.getByTestId<HTMLButtonElement>(testId).disabled,
    )
  expect(isEnabled()).toEqual([false, false])
  const stats = { referral_code: 'ABCD2345', total_invited: 0, total_coins_earned: 0 }
  page.rerender(<InviteCard playerName="Ann" referral={stats} />)
  expect(isEnabled()).toEqual([true, true])
  expect(page.container.textContent).toContain('you BOTH receive')
  page.rerender(<InviteCard playerName="Ann" referral={null} />)
  expect(isEnabled()).toEqual([true, true])
  expect(page.container.textContent).not.toContain('you BOTH receive')
})
