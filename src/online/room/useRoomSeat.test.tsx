// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { openTable } from '../../../server/game/tests/openTable'
import { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { guestDisplayName, guestIdentityRecord, loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { newRequestId } from '../../engine/wire/requestIds'
import { SEAT_ELSEWHERE } from '../../engine/wire/serverFrames'
import { switchStorageNamespace } from '../../shell/storage/storageNamespaces'
import { createGameConnection } from '../socket/gameConnection'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'
import { readLastPrivateRoom, saveLastPrivateRoom } from './privateRoomSession'
import { createRoomSeat } from './roomSeat'
import { useRoomSeat } from './useRoomSeat'

/**
 * Vitest moves `vi.mock` calls above the imports, so the object that their factories use must be
 * hoisted as well. Tests replace `snapshot` and then call `tell` to make the page notice.
 */
const account = vi.hoisted(() => ({ snapshot: { status: 'anonymous', user: null as object | null }, tell() {} }))
vi.mock('../../accounts/session/authStore', async (original) => ({
  ...(await original<object>()),
  authStore: { getSnapshot: () => account.snapshot },
}))
vi.mock('../../accounts/session/useAuth', async () => {
  const { useState } = await import('react')
  return {
    useAuth() {
      const [, redraw] = useState({})
      // Each render replaces `tell`, so a call redraws only the component that used the hook last.
      account.tell = () => redraw({})
      return account.snapshot
    },
  }
})

let server: GameServer
let host: ScriptedPlayer
let guest: ScriptedPlayer

// Each test gets a real server on a free port and a table with two players. The scripted guest
// then goes, and its seat is stored as this browser's last room, so a page opened by the test
// finds the credentials and takes over that seat.
beforeEach(async () => {
  // The pages connect to the server through the `ws` package instead of the WebSocket of the
  // simulated browser.
  vi.stubGlobal('WebSocket', WebSocket)
  server = await createGameServer({ port: 0 })
  ;[host, guest] = await openTable(server.port, 2)
  await guest.leave()
  saveLastPrivateRoom({
    roomId: guest.roomId,
    playerId: guest.seat,
    reconnectToken: guest.token,
    isHost: false,
    displayName: guest.name,
    tableCode: guest.roomId,
  })
})
afterEach(async () => {
  // The pages are unmounted first, so that they do not try to reconnect while the server is
  // closing.
  cleanup()
  await server.close()
  vi.unstubAllGlobals()
  switchStorageNamespace(null)
  localStorage.clear()
  account.snapshot = { status: 'anonymous', user: null }
})

/** Opens the table's page in strict mode, as a development build does. */
function openPage(port: number, roomId: string) {
  const { result } = renderHook(
    () => {
      const socket = useGameSocket({ url: `ws://127.0.0.1:${port}/ws`, autoConnect: true })
      const seat = useRoomSeat(socket, roomId, 'rebind')
      useAutoReconnect(socket)
      return { socket, seat }
    },
    { wrapper: StrictMode },
  )
  return result
}

it('binds its seat on every new connection, and can then send commands', async () => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // The server issues a new reconnect token with each binding, so a changed token in the storage
  // proves that the page has bound the seat. The tests below use this too.
  const firstToken = readLastPrivateRoom(guest.roomId)?.reconnectToken
  expect(firstToken).not.toBe(guest.token)

  // The server closes the connection after too many invalid messages.
  for (let i = 0; i < 25; i++) page.current.socket.send({ type: 'PING', requestId: '' })
  // The interruption must be seen first. Otherwise the test could go on before the old connection
  // has closed.
  await waitFor(() => expect(page.current.socket.connection.status).toBe('reconnecting'))
  await waitFor(() => expect(page.current.socket.connection.status).toBe('reconnected'))
  await waitFor(() => expect(readLastPrivateRoom(guest.roomId)?.reconnectToken).not.toBe(firstToken))

  const { roomId, seat: playerId } = guest
  const notReady = { type: 'SET_READY', requestId: newRequestId('ready'), roomId, playerId, ready: false } as const
  expect(await page.current.socket.request(notReady)).toMatchObject({ kind: 'ok' })
  // The host's view confirms that the command has reached the table and not only that the page got
  // a reply. The guest is the second player in the list, hence index 1.
  await host.until((table) => table.players[1].connected && !table.players[1].ready)
  await host.leave()
})

it('moves the seat to the account, and uses its name, after a guest has signed in on another page', async () => {
  // A third player with a numbered guest name joins, so the change of name is later expected at
  // index 2.
  const numbered = await ScriptedPlayer.connect(server.port, 'Guest 0042')
  await numbered.join(guest.roomId)
  await numbered.leave()
  const { seatFields, token: reconnectToken, name: displayName } = numbered
  // Replaces the seat stored by `beforeEach`, so the page opens with the seat of the third player.
  saveLastPrivateRoom({ ...seatFields, reconnectToken, displayName, isHost: false, tableCode: '' })
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  const user = { id: 'dana', user_metadata: { chosen_name: 'Dana' } }
  const signedIn = { status: 'authenticated', user, session: { access_token: 'any' } }
  account.snapshot = signedIn
  // The storage is switched before the page is redrawn, so the page already finds the account's
  // storage when it learns of the sign-in.
  act(() => switchStorageNamespace('dana'))
  act(() => account.tell())
  await host.until(({ players }) => players[2]?.displayName === 'Dana', 'the name')
  await waitFor(() => expect(page.current.seat.session?.displayName).toBe('Dana'))
  // This reads the storage of the account, so the seat must have been moved there from the guest's
  // storage.
  expect(readLastPrivateRoom()).toMatchObject({ ...seatFields, displayName: 'Dana' })
})

it('reconnects after a restart of the server, and stops when the table no longer exists', async () => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  const { port } = server
  await server.close()
  const fields = { roomId: guest.roomId, playerId: guest.seat, ready: true }
  await waitFor(() => expect(page.current.socket.isConnected).toBe(false))
  const outcome = await page.current.socket.request({ type: 'SET_READY', requestId: 'ready', ...fields })
  // A request without a connection ends with its own outcome. It neither throws nor waits for the
  // next connection.
  expect(outcome).toEqual({ kind: 'unanswered' })
  // The new server uses the same port, so the page can reach it, but it does not know the old
  // table. Assigning it to `server` lets `afterEach` close it.
  server = await createGameServer({ port })
  await waitFor(() =>
    expect(page.current.seat.binding).toMatchObject({ kind: 'refused', reason: 'roomNotFound', isFinal: true }),
  )
  // After a final refusal the stored seat is removed, since it could only be refused again. The
  // connection itself stays open.
  expect(readLastPrivateRoom()).toBeNull()
  expect(page.current.socket.isConnected).toBe(true)
})

it('leaves the seat to the page in use, even after a reconnect, until the player asks for it', async () => {
  const firstPage = openPage(server.port, guest.roomId)
  await waitFor(() => expect(firstPage.current.seat.binding.kind).toBe('bound'))
  const second = openPage(server.port, guest.roomId)
  await waitFor(() => expect(firstPage.current.seat.binding.kind).toBe('elsewhere'))

  // Makes the server close only the first page's connection, as in the test above.
  for (let i = 0; i < 25; i++) firstPage.current.socket.send({ type: 'PING', requestId: '' })
  await waitFor(() => expect(firstPage.current.socket.connection.status).toBe('reconnecting'))
  await waitFor(() => expect(firstPage.current.socket.connection.status).toBe('reconnected'))
  const { roomId, seat: playerId } = guest
  const notReady = { type: 'SET_READY', requestId: newRequestId('ready'), roomId, playerId, ready: false } as const
  // An accepted command from the second page shows that the first page did not take the seat when
  // it reconnected.
  expect(await second.current.socket.request(notReady)).toMatchObject({ kind: 'ok' })
  expect(firstPage.current.seat.binding.kind).toBe('elsewhere')

  act(() => firstPage.current.seat.bindAgain())
  await waitFor(() => expect(firstPage.current.seat.binding.kind).toBe('bound'))
  await waitFor(() => expect(second.current.seat.binding.kind).toBe('elsewhere'))
})

it('learns after a reconnect that the player has moved to another page, and takes the seat back only on request', async () => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // This object is not a constructor, so every attempt to open a new connection throws, while the
  // constant OPEN remains readable. The page stays offline until the real class is put back.
  vi.stubGlobal('WebSocket', { OPEN: WebSocket.OPEN })
  for (let i = 0; i < 25; i++) page.current.socket.send({ type: 'PING', requestId: '' })
  await waitFor(() => expect(page.current.socket.connection.status).toBe('connection_lost'))
  const laptop = await ScriptedPlayer.connect(server.port)
  // The page's binding has replaced the token from `beforeEach`, so the laptop needs the one that
  // is stored now.
  guest.token = readLastPrivateRoom(guest.roomId)?.reconnectToken ?? ''
  await laptop.rebind(guest, { page: 'laptop' })

  vi.stubGlobal('WebSocket', WebSocket)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('elsewhere'))
  // The laptop can still act after the page has come back, so the page has only learned where the
  // seat is and has not taken it.
  expect(await laptop.errorOrOk(laptop.ask('SET_READY', { ...laptop.seatFields, ready: false }))).toBe('OK')
  act(() => page.current.seat.bindAgain())
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  await laptop.leave()
})

it('a page that could not connect leaves the seat on the page to which the player has gone in the meantime', async () => {
  // Unlike in the previous test, the page is offline from the start and has never held the seat.
  // The guest's original token therefore still works for the phone.
  vi.stubGlobal('WebSocket', { OPEN: WebSocket.OPEN })
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.socket.connection.status).toBe('connection_lost'))
  // The page counts as hidden while the player uses the phone.
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  const phone = await ScriptedPlayer.connect(server.port)
  await phone.rebind(guest, { page: 'phone' })

  vi.stubGlobal('WebSocket', WebSocket)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('elsewhere'))
  expect(await phone.errorOrOk(phone.ask('SET_READY', { ...phone.seatFields, ready: false }))).toBe('OK')
  visibility.mockRestore()
  act(() => page.current.seat.bindAgain())
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  await phone.leave()
})

it('a tab that the browser has loaded again takes the seat from another page only after the player has used the tab', async () => {
  // Browsers set this property on a page whose tab was discarded to save memory and then loaded
  // again. Such a page opens without any action by the player.
  Object.assign(document, { wasDiscarded: true })
  const phone = await ScriptedPlayer.connect(server.port)
  await phone.rebind(guest, { page: 'phone' })
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('elsewhere'))
  cleanup()
  // The real navigator serves as the prototype, so only `userActivation` differs and everything
  // else is still inherited.
  vi.stubGlobal('navigator', Object.create(navigator, { userActivation: { value: { hasBeenActive: true } } }))
  const nextPage = openPage(server.port, guest.roomId)
  await waitFor(() => expect(nextPage.current.seat.binding.kind).toBe('bound'))
  // The document is shared by all tests in this file, and `afterEach` does not reset this
  // property.
  Object.assign(document, { wasDiscarded: false })
  await phone.leave()
})

it('does not show the seat at once if the player has gone to another page while this one was loading', async () => {
  // Uses the connection without React, so that the message about the other page can arrive before
  // `createRoomSeat` runs.
  const connection = createGameConnection({ url: `ws://127.0.0.1:${server.port}/ws`, autoConnect: true })
  const stop = connection.start()
  await waitFor(() => expect(connection.isConnected()).toBe(true))
  const { roomId, token: reconnectToken, name: displayName } = guest
  const identity = { roomId, displayName, reconnectToken, page: connection.page }
  expect(await connection.request({ type: 'JOIN_ROOM', requestId: 'join', ...identity })).toMatchObject({ kind: 'ok' })
  connection.rememberSeat(roomId)

  const frames = vi.fn()
  connection.onFrame(({ reply }) => frames(reply?.requestId))
  const otherTab = await ScriptedPlayer.connect(server.port)
  await otherTab.rebind(guest, { page: 'other' })
  // Waits until the message has arrived. If the seat were created earlier, the test would not
  // cover the case in its title.
  await waitFor(() => expect(frames).toHaveBeenCalledWith(SEAT_ELSEWHERE))
  expect(createRoomSeat(connection, roomId, 'rebind').state().binding).toEqual({ kind: 'pending' })
  // `cleanup` only unmounts rendered hooks, so this connection has to be stopped here.
  stop()
  await otherTab.leave()
})

it('takes the seat back when the other page has closed and the player returns to this one', async () => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  const otherPlayer = await ScriptedPlayer.connect(server.port)
  guest.token = readLastPrivateRoom(guest.roomId)?.reconnectToken ?? ''
  await otherPlayer.rebind(guest, { page: 'other' })
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('elsewhere'))
  // The simulated document is visible, so the event alone is taken as the player's return.
  const turnHere = () => act(() => void document.dispatchEvent(new Event('visibilitychange')))

  turnHere()
  // Waits longer than the 1000 ms after which `useReclaimSeatOnReturn` asks for the seat. The
  // request has then been made, and the seat must still belong to the open page.
  await new Promise((resolve) => setTimeout(resolve, 1500))
  expect(await otherPlayer.errorOrOk(otherPlayer.ask('SET_READY', { ...otherPlayer.seatFields, ready: false }))).toBe(
    'OK',
  )
  expect(page.current.seat.binding.kind).toBe('elsewhere')

  // Now that the other page is closed, the same return must succeed.
  await otherPlayer.leave()
  turnHere()
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
})

it('uses the seat that the server names, also after the player has changed seats on another page', async () => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  const { roomId } = guest
  const otherPage = openPage(server.port, roomId)
  await waitFor(() => expect(otherPage.current.seat.binding.kind).toBe('bound'))
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('elsewhere'))
  act(
    () =>
      void otherPage.current.socket.sendQueued({ type: 'SELECT_SEAT', requestId: 'move', roomId, targetSeatId: 'P4' }),
  )
  // The player keeps index 1 in the list although the seat is now P4, so the index says nothing
  // about the seat.
  await host.until(({ players }) => players[1]?.playerId === 'P4')
  const friend = await ScriptedPlayer.connect(server.port)
  await friend.join(roomId)
  // P2, the seat that the first page still remembers, now belongs to somebody else. Using the
  // remembered seat would therefore name the wrong player.
  expect(friend.seat).toBe('P2')

  // The other page has not stored its new seat, as if it had closed before the reply was received.
  act(() => page.current.seat.bindAgain())
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  expect(page.current.seat.session?.playerId).toBe('P4')
  expect(readLastPrivateRoom()?.playerId).toBe('P4')
  await friend.leave()
})

it('never overwrites the stored seat of another table', async () => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // Stands for another tab that has joined a different table. All tabs share one stored seat, so
  // the page must check the room before it writes or deletes.
  const otherRoomSession = { roomId: 'OTHER1', playerId: 'P3', reconnectToken: 'other', isHost: false } as const
  saveLastPrivateRoom({ ...otherRoomSession, displayName: 'Ann', tableCode: 'OTHER1' })
  const before = page.current.seat.session?.reconnectToken
  for (let i = 0; i < 25; i++) page.current.socket.send({ type: 'PING', requestId: '' })
  // The new token in the page's own state shows that the seat was bound again, although the
  // storage must not change.
  await waitFor(() => expect(page.current.seat.session?.reconnectToken).not.toBe(before))
  expect(readLastPrivateRoom()).toMatchObject(otherRoomSession)
  act(() => page.current.seat.forgetSeat())
  expect(readLastPrivateRoom()).toMatchObject(otherRoomSession)
})

it.each([
  ['at once', false],
  ['when it reconnects', true],
])('learns %s that the player has left by joining another table in another tab', async (_, isOffline) => {
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // Read before the next lines overwrite the stored seat, because leaving the table needs the
  // current token.
  const reconnectToken = readLastPrivateRoom()?.reconnectToken
  const otherSeat = { roomId: 'OTHER1', playerId: 'P3', reconnectToken: 'other', isHost: false } as const
  saveLastPrivateRoom({ ...otherSeat, displayName: 'Ann', tableCode: 'OTHER1' })
  // While offline, the page misses the message that the player has left and can learn it only
  // after reconnecting.
  if (isOffline) act(() => page.current.socket.handleOffline())
  const { guestId } = loadOrCreateGuestIdentity()
  await host.ask('LEAVE_ROOM', { ...guest.seatFields, reconnectToken, guestId })
  act(() => page.current.socket.handleOnline())
  await waitFor(() => expect(page.current.seat).toMatchObject({ session: null, binding: { kind: 'none' } }))
  expect(host.table?.players).toHaveLength(1)
  expect(readLastPrivateRoom()).toMatchObject(otherSeat)
})

it('sends a new name to the table, but keeps a name that was chosen for this table', async () => {
  const seat = readLastPrivateRoom()
  // `ownName` records the player's usual name. It differs from the name stored for the seat, which
  // marks the latter as chosen for this table.
  if (seat) saveLastPrivateRoom({ ...seat, ownName: guestDisplayName(loadOrCreateGuestIdentity()) })
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // Opening the page must not replace the chosen name, even though the usual name is different.
  expect((await host.until(({ players }) => players[1].connected)).players[1].displayName).toBe(guest.name)
  const rename = (displayName: string) => () =>
    void guestIdentityRecord.update((identity) => ({ ...identity, displayName }))
  act(rename('Bea'))
  await host.until(({ players }) => players[1].displayName === 'Bea', 'the name')
  cleanup()
  // The name changes while no page is open, so the next page has to notice the difference by
  // itself when it opens.
  act(rename('Bea B.'))
  openPage(server.port, guest.roomId)
  await host.until(({ players }) => players[1].displayName === 'Bea B.', 'the name after the settings')
})

it('does not pass the seat on to the next user of the device, and leaves that user’s storage alone', async () => {
  switchStorageNamespace('mala')
  saveLastPrivateRoom({
    ...guest.seatFields,
    reconnectToken: guest.token,
    isHost: false,
    displayName: 'Mala',
    tableCode: '',
  })
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // The player signs out in another tab.
  act(() => switchStorageNamespace(null))
  // Removes the seat that `beforeEach` stored for the guest. Anything found there at the end must
  // then have been written by the page.
  localStorage.removeItem('velmora304:lastPrivateRoom')
  for (let i = 0; i < 25; i++) page.current.socket.send({ type: 'PING', requestId: '' })
  await waitFor(() => expect(page.current.socket.connection.status).toBe('reconnected'))
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  await host.until((table) => table.players[1].connected)
  // A write that must not happen cannot be awaited, so the test allows some time for a late one.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(readLastPrivateRoom()).toBeNull()
})

it('does not pass the seat on to an account that signs in on another page after the player has signed out', async () => {
  switchStorageNamespace('mala')
  saveLastPrivateRoom({
    ...guest.seatFields,
    reconnectToken: guest.token,
    isHost: false,
    displayName: 'Mala',
    tableCode: '',
  })
  account.snapshot = { status: 'authenticated', user: { id: 'mala' } }
  const page = openPage(server.port, guest.roomId)
  await waitFor(() => expect(page.current.seat.binding.kind).toBe('bound'))
  // The player first signs out and then another account signs in. Each time the storage changes
  // before the page is told, so a page that saved its seat now would write into the wrong user's
  // storage.
  for (const id of [null, 'ruwan']) {
    switchStorageNamespace(id)
    account.snapshot = id ? { status: 'authenticated', user: { id } } : { status: 'anonymous', user: null }
    act(() => account.tell())
  }
  // The storage of 'ruwan' is the active one here, and it must have stayed empty.
  expect(readLastPrivateRoom()).toBeNull()
})
