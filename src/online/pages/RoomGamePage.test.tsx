// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter, Navigate, Route, Routes, useLocation, useParams } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { NO_LIMITS, openTable } from '../../../server/game/tests/openTable'
import type { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { confirmBeforeLeaving, reportDestinationGone } from '../../shell/history/leaveGuard'
import { saveLastPrivateRoom } from '../room/privateRoomSession'
import { PrivateTablePage } from './PrivateTablePage'
import { RoomGamePage } from './RoomGamePage'

// In the test environment, "back" does nothing, so the table must not add entries to the history.
vi.mock('../../shell/history/canAddHistoryEntry', () => ({ canAddHistoryEntry: () => false }))

let server: GameServer

beforeAll(async () => {
  // The table loads its dialogs only when they are needed. On a busy machine, that takes longer than the tests wait.
  await import('../table/lazyParts')
  server = await createGameServer({ port: 0, settings: { rates: NO_LIMITS } })
  vi.stubGlobal('WebSocket', WebSocket)
  vi.stubGlobal('fetch', async () => Response.json({ wsUrl: `ws://127.0.0.1:${server.port}/ws` }))
})
afterEach(() => {
  cleanup()
  localStorage.clear()
})
afterAll(async () => {
  await server.close()
  vi.unstubAllGlobals()
})

function storeSeat({ roomId, seat: playerId, token: reconnectToken, name: displayName }: ScriptedPlayer): void {
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
}

it.each([
  ['waits at another table', 'waiting', 'You are at another table', '/private-room/'],
  ['plays at another table', 'playing', 'You are at another table', '/game?room='],
  ['has no seat anywhere', null, 'No seat in this browser', undefined],
])('a player who opens a running match and %s reads where to go', async (_, ownTable, title, ownPath) => {
  const [host] = await openTable(server.port, 1)
  const [ownHost, own] = await openTable(server.port, 2)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  if (ownTable === 'playing') await ownHost.ask('START_MATCH_WITH_BOTS', ownHost.seatFields)
  if (ownTable) storeSeat(own)
  render(
    <MemoryRouter>
      <RoomGamePage roomId={host.roomId} isSpectator={false} />
    </MemoryRouter>,
  )
  await waitFor(() => expect(screen.getByTestId('gprm-no-token-title').textContent).toBe(title))
  const link = screen.queryByRole('link', { name: 'Return to your table' })
  expect(link?.getAttribute('href')).toBe(ownPath && ownPath + own.roomId)
  for (const player of [host, ownHost, own]) await player.leave()
})

const ShortLink = () => <Navigate to={`/private-table?join=${useParams().code}`} replace />
const CurrentPath = () => <output>{useLocation().pathname + useLocation().search}</output>

/** Opens the page of a running match, and accepts an invitation to another table. */
async function acceptDuringMatch(invitation: string) {
  const [host, own] = await openTable(server.port, 2)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  host.play()
  await own.leave()
  storeSeat(own)
  render(
    <MemoryRouter initialEntries={['/game']}>
      <Routes>
        <Route path="/game" element={<RoomGamePage roomId={own.roomId} isSpectator={false} />} />
        <Route path="/private-table" element={<PrivateTablePage />} />
        <Route path="/r/:code" element={<ShortLink />} />
        <Route path="*" element={<CurrentPath />} />
      </Routes>
    </MemoryRouter>,
  )
  // The table asks as soon as it is playing.
  await waitFor(
    () => {
      let asks = false
      act(() => {
        asks = confirmBeforeLeaving(invitation)
      })
      expect(asks).toBe(true)
    },
    { timeout: 10_000 },
  )
  await screen.findByTestId('gprm-leave-confirm')
  return host
}
const agreeToLeave = () => fireEvent.click(screen.getByTestId('gprm-leave-confirm-return'))

it.each(['/private-table?join=', '/r/'])(
  'who accepts an invitation by %s during a match keeps the match if the other table is full',
  async (link) => {
    const friends = await openTable(server.port, 4)
    const host = await acceptDuringMatch(link + friends[0]?.roomId)
    agreeToLeave()
    await screen.findByText('This table is full.')
    fireEvent.click(await screen.findByTestId('return-to-table-go'))
    await screen.findByTestId('gamepage-room-mode')
    await host.until(({ players }) => players[1].connected, 'the player to be back')
    expect(host.table?.players[1]?.hasLeft).toBeFalsy()
    for (const player of [...friends, host]) await player.leave()
  },
)

it('who accepts an invitation during a match is asked once, and leaves the match for the new seat', async () => {
  const [friend] = await openTable(server.port, 1)
  const invitation = `/private-table?join=${friend.roomId}`
  const host = await acceptDuringMatch(invitation)
  act(() => reportDestinationGone(invitation))
  expect(screen.queryByTestId('gprm-leave-confirm'), 'the question about a table that has closed').toBeNull()
  act(() => void confirmBeforeLeaving(invitation))
  agreeToLeave()
  await screen.findByText(`/private-room/${friend.roomId}`)
  await host.until(({ players }) => players[1].hasLeft, 'the seat of a player who left')
  for (const player of [friend, host]) await player.leave()
})
