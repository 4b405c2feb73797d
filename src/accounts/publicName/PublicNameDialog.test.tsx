// @vitest-environment happy-dom
import { act, cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PublicNameDialog } from './PublicNameDialog'

const saveAccountName = vi.hoisted(() => vi.fn(async () => ({ ok: true })))
vi.mock('../profile/saveAccountName', () => ({ saveAccountName }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('a tap that was meant for the page below the question does not answer it', async () => {
  const onKeep = vi.fn()
  const onPostpone = vi.fn()
  const user = { id: 'ana', user_metadata: { full_name: 'Ana Perera', interim_name: 'Guest 0042' } }
  render(<PublicNameDialog user={user} onKeep={onKeep} onPostpone={onPostpone} />)
  await act(() => vi.advanceTimersByTimeAsync(300))
  const dialog = screen.getByTestId('public-name')
  const tapEverywhere = () => {
    for (const target of [dialog, screen.getByTestId('public-name-keep'), screen.getByTestId('public-name-save')])
      fireEvent.click(target, { detail: 1 })
  }
  tapEverywhere()
  expect([onKeep, saveAccountName].map(({ mock }) => mock.calls.length)).toEqual([0, 0])
  // Back closes the question until the next page.
  fireEvent(dialog, createEvent('cancel', dialog))
  expect([onKeep.mock.calls.length, onPostpone.mock.calls.length]).toEqual([0, 1])

  await act(() => vi.advanceTimersByTimeAsync(1000))
  await act(async () => tapEverywhere())
  expect([onKeep, saveAccountName].map(({ mock }) => mock.calls.length)).toEqual([2, 1])
})
