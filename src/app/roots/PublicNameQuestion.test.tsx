// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { clearLastPrivateRoom, saveLastPrivateRoom } from '../../online/room/privateRoomSession'
import { PublicNameQuestion } from './PublicNameQuestion'

vi.mock('../../accounts/publicName/useNameQuestion', () => ({ useNameQuestion: () => ({ id: 'new player' }) }))

afterEach(() => {
  vi.useRealTimers()
  cleanup()
  clearLastPrivateRoom()
})

const openPage = (path: string) =>
  render(
    <MemoryRouter initialEntries={[path]}>
      <PublicNameQuestion />
    </MemoryRouter>,
  )

async function expectNoQuestion(path: string) {
  cleanup()
  openPage(path)
  await act(() => vi.advanceTimersByTimeAsync(1000))
  expect(screen.queryByTestId('public-name'), path).toBeNull()
}

test('the question for the public name never covers a table or the way to it', async () => {
  openPage('/lobby')
  await screen.findByTestId('public-name')
  vi.useFakeTimers()
  for (const path of ['/private-table?join=ABC123', '/private-room/ABC123', '/r/ABC123', '/game?room=ABC123'])
    await expectNoQuestion(path)
  saveLastPrivateRoom({
    roomId: 'ABC123',
    playerId: 'P2',
    reconnectToken: 'token',
    isHost: false,
    displayName: 'Ana',
    tableCode: 'ABC123',
  })
  await expectNoQuestion('/lobby')
})
