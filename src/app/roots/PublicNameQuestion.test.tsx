// @vitest-environment happy-dom
import { act, cleanup, createEvent, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { authStore } from '../../accounts/session/authStore'
import { clearLastPrivateRoom, saveLastPrivateRoom } from '../../online/room/privateRoomSession'
import { Link } from '../../shell/history/Link'
import { PublicNameQuestion } from './PublicNameQuestion'

// A name is due in both tests, so only the page, a saved seat and the player's actions decide
// whether the question appears.
vi.mock('../../accounts/publicName/useNameQuestion', () => ({ useNameQuestion: () => ({ id: 'new player' }) }))

afterEach(() => {
  vi.useRealTimers()
  cleanup()
  // A seat left in storage would suppress the question in the next test.
  clearLastPrivateRoom()
})

const openPage = (path: string) =>
  render(
    <MemoryRouter initialEntries={[path]}>
      <PublicNameQuestion />
      <Link to="/decks">Decks</Link>
    </MemoryRouter>,
  )

async function expectNoQuestion(path: string) {
  cleanup()
  openPage(path)
  // The dialog's code is loaded lazily. Without this wait, the dialog could be missing merely
  // because it had not rendered yet.
  await act(() => vi.advanceTimersByTimeAsync(1000))
  expect(screen.queryByTestId('public-name'), path).toBeNull()
}

test('the question for the public name never covers a table or the way to it', async () => {
  openPage('/lobby')
  // Proves that the question can appear at all, and loads the dialog with real timers before the
  // fake ones take over.
  await screen.findByTestId('public-name')
  vi.useFakeTimers()
  for (const path of ['/private-table?join=ABC123', '/private-room/ABC123', '/r/ABC123', '/game?room=ABC123'])
    await expectNoQuestion(path)
  // With a saved seat, even the lobby, which showed the question above, must stay free of it.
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

test('only an untouched name is an answer: a typed one survives taps beside the dialog, Back and the next page', async () => {
  const setAccountName = vi.spyOn(authStore, 'setAccountName').mockResolvedValue({ ok: true, value: undefined })
  const dialog = () => screen.findByTestId('public-name')
  const tapBeside = async () => fireEvent.click(await dialog())
  const field = () => screen.getByTestId<HTMLInputElement>('public-name-input')
  openPage('/lobby')
  await dialog()
  // A press in the field is enough to make the name count as touched: the tap that follows must
  // neither close the dialog nor save a name.
  fireEvent.pointerDown(field())
  await tapBeside()
  fireEvent.input(field(), { target: { value: 'Kamal' } })
  await tapBeside()
  await tapBeside()
  expect(field().value).toBe('Kamal')

  // Browsers send `cancel` to a dialog that is dismissed without a choice. It postpones the
  // question for this path only, so the move to `/decks` brings it back with the typed text.
  fireEvent(await dialog(), createEvent('cancel', await dialog()))
  expect(screen.queryByTestId('public-name')).toBeNull()
  fireEvent.click(screen.getByText('Decks'))
  await dialog()
  expect(field().value).toBe('Kamal')
  expect(setAccountName).not.toHaveBeenCalled()

  // With `Player` in the field, the same tap that left `Kamal` unsaved now counts as an answer.
  fireEvent.input(field(), { target: { value: 'Player' } })
  await tapBeside()
  expect(setAccountName).toHaveBeenCalledWith('Player')
})
