// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AddPlayers } from './AddPlayers'
import type { FriendLists } from './useFriendLists'

const service = vi.hoisted(() => ({ searchPlayers: vi.fn() }))
vi.mock('./friendsService', async (original) => ({ ...(await original<object>()), ...service }))

test('a failed search does not show "no results", and is retried', async () => {
  const ann = { authUserId: 'ann', displayName: 'Ann', avatarUrl: null }
  service.searchPlayers.mockRejectedValueOnce(new Error('no answer')).mockResolvedValue([ann])
  const friendLists: FriendLists = {
    ...{ friends: [], incoming: [], outgoing: [], loaded: true, error: null },
    ...{ load: vi.fn(), fail: vi.fn(), runAction: vi.fn(), isBusy: () => false },
  }
  render(<AddPlayers friendLists={friendLists} text="ann" onTextChange={vi.fn()} />)
  const retryButton = await screen.findByTestId('friends-search-retry')
  expect(friendLists.fail).toHaveBeenCalled()
  expect(screen.queryByText(/No players match/)).toBeNull()
  fireEvent.click(retryButton)
  expect(await screen.findByText('Ann')).toBeTruthy()
})
