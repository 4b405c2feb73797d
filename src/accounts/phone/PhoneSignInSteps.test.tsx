// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { PhoneSignInSteps } from './PhoneSignInSteps'

const { requestOtp, verifyOtp } = vi.hoisted(() => ({ requestOtp: vi.fn(), verifyOtp: vi.fn() }))
vi.mock('./phoneAuthBackend', () => ({ createPhoneAuthBackend: () => ({ requestOtp, verifyOtp }) }))

test('a new code is announced only after it was sent, and the previous one can still be entered, also after “Change number”', async () => {
  const sent = { ok: true, expectedCodeLength: 6, expiresAtMs: Date.now() + 300_000 }
  requestOtp.mockResolvedValueOnce(sent).mockResolvedValueOnce({ ok: false, reason: 'rate_limited' })
  render(<PhoneSignInSteps leavingText="" testIds={{ number: 'number', code: 'code' }} />, { wrapper: MemoryRouter })
  fireEvent.change(screen.getByTestId('number'), { target: { value: '+919876543210' } })
  fireEvent.click(screen.getByText('Send code'))
  fireEvent.change(await screen.findByTestId('code'), { target: { value: '123456' } })
  fireEvent.click(screen.getByText('Send a new code'))
  await screen.findByRole('alert')
  requestOtp.mockResolvedValueOnce({ ok: false, reason: 'rate_limited' })
  fireEvent.click(screen.getByText('Change number'))
  fireEvent.click(screen.getByText('Send code'))
  fireEvent.change(await screen.findByTestId('code'), { target: { value: '123456' } })
  // The error disappears while the previous code is checked.
  verifyOtp.mockReturnValueOnce(new Promise(() => {}))
  fireEvent.click(screen.getByText('Verify code'))
  await screen.findByText('Verifying...')
  expect([verifyOtp.mock.calls[0]?.[1], screen.queryByRole('status')]).toEqual(['123456', null])
})
