// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { guestIdentityRecord } from '../../accounts/guest/guestIdentity'
import { PlayerNameRow } from './PlayerNameRow'

afterEach(cleanup)

type Snapshot = { status: string; user: { id: string } | null }

const auth = vi.hoisted(() => ({
  snapshot: { status: 'unauthenticated', user: null } as Snapshot,
  listeners: new Set<() => void>(),
  saved: [] as string[],
}))
vi.mock('../../accounts/session/authStore', () => ({
  authStore: {
    getSnapshot: () => auth.snapshot,
    subscribe(listener: () => void) {
      auth.listeners.add(listener)
      return () => auth.listeners.delete(listener)
    },
    // The backend client changes the account whose session is stored on the device.
    async setAccountName(name: string) {
      auth.saved.push(`${auth.snapshot.user?.id}: ${name}`)
      return { ok: false, reason: 'TypeError: Failed to fetch' }
    },
  },
}))

const signIn = (id: string) =>
  act(async () => {
    auth.snapshot = { status: 'authenticated', user: { id } }
    for (const listener of auth.listeners) listener()
  })
const type = (name: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value: name } })

test('a name that a player is typing does not reach the next one, who signs in in another tab', async () => {
  render(<PlayerNameRow />)
  type('Guest name')
  await signIn('ana')
  expect(guestIdentityRecord.read().displayName).toBe('')
  type('Anabel')
  await signIn('ben')
  expect(auth.saved).toEqual([])
})

test('a name that could not be saved is not sent again when the player goes back', async () => {
  await signIn('ana')
  const { unmount } = render(<PlayerNameRow />)
  type('Anabel')
  await act(async () => void fireEvent.blur(screen.getByRole('textbox')))
  unmount()
  expect(auth.saved).toEqual(['ana: Anabel'])
})
