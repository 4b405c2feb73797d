// @vitest-environment happy-dom
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { NO_LIMITS, openTable } from '../../../server/game/tests/openTable'
import type { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { saveLastPrivateRoom } from '../room/privateRoomSession'
import { RoomGamePage } from './RoomGamePage'

let server: GameServer

beforeAll(async () => {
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
