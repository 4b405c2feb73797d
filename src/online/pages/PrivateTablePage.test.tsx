// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { MemoryRouter, Route, Routes, useLocation } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { NO_LIMITS, openTable } from '../../../server/game/tests/openTable'
import { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { readHostWishes } from '../room/hostWishes'
import { readLastPrivateRoom, saveLastPrivateRoom } from '../room/privateRoomSession'
import { PrivateTablePage } from './PrivateTablePage'

const plays = vi.hoisted(() => ({ who: { kind: 'guest' } as object }))
vi.mock('../../accounts/session/whoPlays', async (original) => ({
  ...(await original<object>()),
  useWhoPlays: () => plays.who,
}))

let server: GameServer

beforeAll(async () => {
  server = await createGameServer({ port: 0, settings: { rates: NO_LIMITS } })
  vi.stubGlobal('WebSocket', WebSocket)
  vi.stubGlobal('fetch', async () => Response.json({ wsUrl: `ws://127.0.0.1:${server.port}/ws` }))
})
afterEach(() => {
  cleanup()
  localStorage.clear()
  vi.restoreAllMocks()
})
afterAll(async () => {
  await server.close()
  vi.unstubAllGlobals()
})

const Place = () => <output>{useLocation().pathname}</output>

const App = ({ at }: { at: string }) => (
  <StrictMode>
    <MemoryRouter initialEntries={[at]}>
      <Routes>
        <Route path="/private-table" element={<PrivateTablePage />} />
        <Route path="*" element={<Place />} />
      </Routes>
    </MemoryRouter>
  </StrictMode>
)

const open = (address: string) => render(<App at={address} />)

const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))
const until = (holds: () => void) => waitFor(holds, { timeout: 5000 })
const untilAt = (path: string) => until(() => expect(screen.getByRole('status').textContent).toBe(path))

it('leads a link to one seat at the table, however often it is opened', async () => {
  const [host] = await openTable(server.port, 1)
  const { roomId } = host
  for (const time of [1, 2]) {
    open(`/private-table?join=${roomId.toLowerCase()}`)
    await untilAt(`/private-room/${roomId}`)
    expect(readLastPrivateRoom(roomId), `time ${time}`).toMatchObject({ playerId: 'P2', isHost: false })
    expect(host.table?.players).toHaveLength(2)
    cleanup()
  }
  await host.leave()
})

it('seats nobody as a guest who may turn out to have an account', async () => {
  plays.who = { kind: 'unknown', expectedId: 'ana' }
  const [host] = await openTable(server.port, 1)
  const { rerender } = open(`/private-table?join=${host.roomId}`)
  await until(() => expect(screen.getByTestId('private-table-awaiting-connection-body')).toBeTruthy())
  await new Promise((later) => setTimeout(later, 500))
  expect(host.table?.players).toHaveLength(1)
  plays.who = { kind: 'guest' }
  rerender(<App at={`/private-table?join=${host.roomId}`} />)
  await untilAt(`/private-room/${host.roomId}`)
  await host.leave()
})

it('opens a table under another code when the first one is taken', async () => {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0)
  open('/private-table')
  press('private-table-create-action')
  await untilAt('/private-room/AAAAAA')
  expect(readHostWishes('AAAAAA')).toMatchObject({ fillsSeats: true, opensVoice: false })
  cleanup()
  // The next one is another guest.
  localStorage.removeItem('velmora304.guestIdentity.v1')

  open('/private-table')
  random.mockRestore()
  press('private-table-create-action')
  await until(() => expect(readLastPrivateRoom()?.roomId).not.toBe('AAAAAA'))
  await untilAt(`/private-room/${readLastPrivateRoom()?.roomId}`)
  expect(readLastPrivateRoom()).toMatchObject({ playerId: 'P1', isHost: true })
})

it('calls a friend to the table that waits already, and opens another one only when asked to', async () => {
  const [host, second] = await openTable(server.port, 2)
  const { roomId, token: reconnectToken, name: displayName } = host
  const seat = { roomId, playerId: 'P1', reconnectToken, displayName, isHost: true, tableCode: roomId } as const
  await host.leave()
  saveLastPrivateRoom(seat)
  open('/private-table?invite=friend')
  await untilAt(`/private-room/${roomId}`)
  cleanup()

  const others = [await ScriptedPlayer.connect(server.port), await ScriptedPlayer.connect(server.port)]
  for (const other of others) await other.join(roomId)
  open('/private-table?invite=friend')
  await until(() => screen.getByText(/^All seats at your table are taken/))
  expect(screen.getByTestId('return-to-table-go').getAttribute('href')).toBe(`/private-room/${roomId}`)
  expect(second.table?.players).toHaveLength(4)
  press('private-table-create-action')
  await until(() => expect(readLastPrivateRoom()?.roomId).not.toBe(roomId))
  for (const person of [second, ...others]) await person.leave()
})

it('leads back to a match for as long as it runs', async () => {
  const [host, second] = await openTable(server.port, 2)
  await host.ask('START_MATCH_WITH_BOTS', host.at)
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = second
  await second.leave()
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  open('/private-table')
  await until(() => screen.getByTestId('return-to-table-go'))
  expect(screen.getByTestId('return-to-table-go').getAttribute('href')).toBe(`/game?room=${roomId}`)
  cleanup()

  const page = await ScriptedPlayer.connect(server.port)
  await page.rebind(second)
  await page.ask('LEAVE_ROOM', page.at)
  open('/private-table')
  await until(() => expect(readLastPrivateRoom()).toBeNull())
  expect(screen.queryByTestId('return-to-table')).toBeNull()
  await page.leave()
  await host.leave()
})

it('gives back the seat of a join that was called off, and joins again when asked', async () => {
  const [host] = await openTable(server.port, 1)
  const seats: number[] = []
  host.watch = () => seats.push(host.table?.players.length ?? 0)
  open(`/private-table?join=${host.roomId}`)
  // At once: the server next door answers within milliseconds.
  await until(() => {
    screen.getByText('Joining private room…')
    press('private-table-cancel-inflight')
  })
  await until(() => expect(seats).toContain(2))
  await host.until(({ players }) => players.length === 1)
  expect(readLastPrivateRoom()).toBeNull()

  press('private-table-join-action')
  await untilAt(`/private-room/${host.roomId}`)
  expect(host.table?.players).toHaveLength(2)
  await host.leave()
})

it('says what is wrong with a code', async () => {
  open('/private-table?tab=join')
  press('private-table-join-action')
  expect(screen.getByRole('alert').textContent).toBe('Enter the 6-character code your friend shared.')
  // As it is pasted from a message.
  fireEvent.change(screen.getByTestId('private-table-join-code-input'), { target: { value: ' zzzzzz ' } })
  expect(screen.queryByRole('alert')).toBeNull()
  press('private-table-join-action')
  await until(() =>
    expect(screen.getByTestId('private-table-unavailable-body').textContent).toBe(
      'Code ZZZZZZ: Table not found — please double-check the code and try again.',
    ),
  )
  fireEvent.change(screen.getByTestId('private-table-join-code-input'), { target: { value: 'ZZZZZ' } })
  expect(screen.queryByTestId('private-table-unavailable-panel')).toBeNull()
})

it('keeps the seat of somebody whose clock is more than a day ahead', async () => {
  const { port } = server
  await server.close()
  server = await createGameServer({ port, settings: { clockOffsetMs: -26 * 3600_000 } })
  open('/private-table')
  press('private-table-create-action')
  await until(() => expect(readLastPrivateRoom()).toMatchObject({ playerId: 'P1', isHost: true }))
})
