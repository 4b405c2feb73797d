// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { MemoryRouter, Route, Routes, useLocation } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { NO_LIMITS, openTable } from '../../../server/game/tests/openTable'
import { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { failedInvite } from '../invites/inviteFriend'
import { readLastPrivateRoom, saveLastPrivateRoom } from '../room/privateRoomSession'
import { PrivateRoomWaitingPage } from './PrivateRoomWaitingPage'

// Replaces one constant and keeps the rest of the module real, so that whatever waits for this
// delay does so for 300 ms. Vitest moves the call above the imports, and so the page below already
// loads with the short delay.
vi.mock('../room/hostPreferences', async (actual) => ({ ...(await actual<object>()), FILL_WITH_BOTS_AFTER_MS: 300 }))

/** Like a browser, lets the page render between two frames that are received together. */
class BrowserWebSocket extends WebSocket {
  constructor(url: string) {
    super(url, { allowSynchronousEvents: false })
  }
}

/**
 * Reassigned by the test that restarts the server. Code that needs the port reads it from here at
 * the time of use.
 */
let server: GameServer

beforeAll(async () => {
  server = await createGameServer({ port: 0, settings: { rates: NO_LIMITS } })
  vi.stubGlobal('WebSocket', BrowserWebSocket)
  // Answers every request in the same way, whatever its address. The port is read on each call, so
  // a page that asks again after a restart gets the address of the current server.
  vi.stubGlobal('fetch', async () => Response.json({ wsUrl: `ws://127.0.0.1:${server.port}/ws` }))
})
// The page is unmounted before the storage is cleared, so that it cannot react to the loss of its
// seat. Restoring the mocks also ends the visibility set by showPage, while the stubbed globals
// stay until the last test is done.
afterEach(() => {
  cleanup()
  localStorage.clear()
  window.history.replaceState(null, '')
  vi.restoreAllMocks()
})
afterAll(async () => {
  await server.close()
  vi.unstubAllGlobals()
})

/**
 * Takes the place of every page other than the waiting room. It includes the query, because the
 * address of a match names its table there, as in /game?room=CODE.
 */
function CurrentPath() {
  const { pathname, search } = useLocation()
  return <output data-testid="place">{pathname + search}</output>
}

/**
 * StrictMode mounts the effects, cleans them up and mounts them again, so each test also covers a
 * page that connects twice in quick succession.
 */
function open(roomId: string) {
  render(
    <StrictMode>
      <MemoryRouter initialEntries={[`/private-room/${roomId}`]}>
        <Routes>
          <Route path="/private-room/:roomId" element={<PrivateRoomWaitingPage />} />
          <Route path="*" element={<CurrentPath />} />
        </Routes>
      </MemoryRouter>
    </StrictMode>,
  )
}

/**
 * Adds the prefix shared by most test ids here: id('leave') gives private-room-leave. The ids
 * place and playing-elsewhere lack it and are looked up directly.
 */
const id = (name: string) => `private-room-${name}`
/**
 * Fails at once if the element is missing, and React ignores a click on a disabled button. Wait
 * with untilShown or untilPressable first when the element depends on an answer of the server.
 */
const press = (name: string) => fireEvent.click(screen.getByTestId(id(name)))
const untilShown = (name: string) => waitFor(() => screen.getByTestId(id(name)))
const untilAt = (path: string) => waitFor(() => expect(screen.getByTestId('place').textContent).toBe(path))
const untilPressable = (name: string) =>
  waitFor(() => expect(screen.getByTestId<HTMLButtonElement>(id(name)).disabled).toBe(false))

/**
 * The value changes before the event is sent, because listeners read the state when they are
 * called. It stays in force until the next call or the end of the test.
 */
function showPage(state: DocumentVisibilityState) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
  fireEvent(document, new Event('visibilitychange'))
}

/** Stores this player's seat, as creating or joining a table does. */
async function sitAs(player: ScriptedPlayer) {
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = player
  // Ends the connection of the scripted player but keeps the seat, which the page then takes over
  // with the stored token. Giving up a seat takes a LEAVE_ROOM request instead.
  await player.leave()
  // The seat is stored with isHost false even for the host. Tests that seat the host this way
  // still find the host's buttons, so the page has to learn the role from the server.
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  open(roomId)
  // The toggle can be pressed once the page has its seat, so callers may press buttons right after
  // this function.
  await untilPressable('ready-toggle')
}

// The scripted players hold P1 and P2, which makes P3 the first free seat. P3 is the partner of
// P1. After the change to P4 there are three people, and one bot completes the table.
it('a new player gets any free seat, can change it, and moves to the table with the host', async () => {
  const [host, second] = await openTable(server.port, 2)
  const { roomId } = host
  open(roomId)
  await untilShown('seat-P2-name')
  await untilPressable('fresh-join-action')
  fireEvent.change(screen.getByTestId(id('fresh-join-name')), { target: { value: '  Ann  ' } })
  press('fresh-join-action')
  // The stored seat shows both that the server has accepted the player and that the spaces around
  // the name were removed.
  await waitFor(() => expect(readLastPrivateRoom(roomId)).toMatchObject({ playerId: 'P3', displayName: 'Ann' }))
  expect(screen.getByTestId(id('your-partner')).textContent).toBe('Your partner: P1 (Guest P1)')

  // The rule about bots must stay away until the host is ready and has chosen to fill the seats,
  // which the next request does.
  expect(screen.queryByTestId(id('fill-rule'))).toBeNull()
  await host.ask('SET_READY', { ...host.seatFields, ready: true, fillsSeats: true })
  await untilShown('fill-rule')

  await untilPressable('seat-P4-sit-here')
  press('seat-P4-sit-here')
  await waitFor(() => expect(readLastPrivateRoom(roomId)?.playerId).toBe('P4'))
  press('ready-toggle')
  // Waits on the host's connection, which proves that the server knows of the change and not just
  // the page.
  await host.until(({ players }) => players.find(({ playerId }) => playerId === 'P4')?.ready)

  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await untilAt(`/game?room=${roomId}`)
  await second.leave()
  await host.leave()
})

// Three of four seats are taken, so one person is missing and one bot would do. Then the fourth
// player arrives while the host is not ready, which separates the two reasons for waiting: too few
// players, and players who are not ready.
it('the host sees what the table is waiting for, and can start when everybody is ready', async () => {
  const people = await openTable(server.port, 3)
  const { roomId } = people[0]
  await sitAs(people[0])
  await waitFor(() => expect(screen.getByTestId(id('start-match')).textContent).toBe('Waiting for 1 more…'))
  expect(screen.getByTestId(id('start-with-bots')).textContent).toBe('Start with Bots (1 bots)')

  // Players from openTable are ready already, so this press takes the host's readiness back.
  press('ready-toggle')
  await people[1].until(({ players }) => !players[0].ready)
  const fourth = await ScriptedPlayer.connect(server.port, 'Fourth')
  await fourth.join(roomId)
  await fourth.ask('SET_READY', { ...fourth.seatFields, ready: true })
  await waitFor(() =>
    expect(screen.getByTestId(id('start-match')).textContent).toBe('Waiting for everyone to be ready…'),
  )
  // With four people there is no seat left for a bot, so the button has to disappear.
  expect(screen.queryByTestId(id('start-with-bots'))).toBeNull()
  await untilPressable('ready-toggle')
  press('ready-toggle')
  await untilPressable('start-match')
  press('start-match')
  await untilAt(`/game?room=${roomId}`)
  for (const person of [people[1], people[2], fourth]) await person.leave()
})

it('a host who is ready can start without a friend who is not, and everybody reads who is missing', async () => {
  const people = await openTable(server.port, 4)
  const [host, second, third] = people
  await third.ask('SET_READY', { ...third.seatFields, ready: false })
  await sitAs(second)
  await waitFor(() =>
    expect(screen.getByTestId(id('non-host-wait')).textContent).toBe('Waiting for Guest P3 to be ready.'),
  )
  expect(screen.queryByTestId(id('start-anyway'))).toBeNull()
  // The second page must be gone before the host's page opens. Both would use the same stored
  // seat, and the same test ids would appear twice.
  cleanup()
  await sitAs(host)
  await untilShown('start-anyway')
  press('start-anyway')
  await untilAt(`/game?room=${host.roomId}`)
  // The player who was not ready is still at the table and sees the match begin.
  await third.until(({ phase }) => phase !== 'LOBBY')
  for (const person of people) await person.leave()
})

// The test writes to the store of failed invitations itself. A retry writes null on success, or
// another failure, and the page has to follow both. The first retry fails with rate-limited, the
// second one succeeds.
it('tells the host that a friend was not invited, and sends the invitation again', async () => {
  const [host, second] = await openTable(server.port, 2)
  const { roomId } = host
  await sitAs(host)
  const isSent = vi.fn(() => false)
  const tryAgain = async () => failedInvite.write(isSent() ? null : { roomId, failure: 'rate-limited', tryAgain })
  act(() => failedInvite.write({ roomId, failure: 'unconfirmed', tryAgain }))
  press('invite-again')
  await waitFor(() => expect(screen.getByTestId(id('invite-failed')).dataset.failure).toBe('rate-limited'))
  isSent.mockReturnValue(true)
  await untilPressable('invite-again')
  press('invite-again')
  await waitFor(() => expect(screen.getByTestId(id('news')).textContent).toBe('Invitation sent'))

  // Another try cannot help when the two players are not friends, so sharing the code is the way
  // that remains.
  act(() => failedInvite.write({ roomId, failure: 'not-friends', tryAgain }))
  expect(screen.queryByTestId(id('invite-again'))).toBeNull()
  press('invite-share')
  await waitFor(() => expect(screen.getByTestId(id('code-share')).dataset.shareStatus).not.toBe('idle'))
  expect(screen.queryByTestId(id('invite-failed'))).toBeNull()
  await second.leave()
})

it('leaving frees the seat, and another player becomes host', async () => {
  const [host, second] = await openTable(server.port, 2)
  await sitAs(host)
  press('leave')
  await untilAt('/private-table')
  expect(readLastPrivateRoom()).toBeNull()
  // The seats do not move up when P1 leaves: the remaining player keeps P2 and becomes host there.
  await second.until(({ players, hostPlayerId }) => players.length === 1 && hostPlayerId === 'P2')
  await second.leave()
})

// The page is hidden before the server has confirmed the press. A hidden player who is not ready
// can lose the seat, as later tests show, so this press has to count immediately.
it('a player who leaves the page right after pressing "I\'m ready" stays connected, and moves to the table', async () => {
  const people = await openTable(server.port, 4)
  const [host, player] = people
  await player.ask('SET_READY', { ...player.seatFields, ready: false })
  await sitAs(player)
  press('ready-toggle')
  showPage('hidden')
  await host.until(({ players }) => players[1].ready, 'the player to be ready')
  await host.ask('START_MATCH', host.seatFields)
  await untilAt(`/game?room=${host.roomId}`)
  for (const person of people) await person.leave()
})

// The last press on this page said "ready", but another device has taken that back since. The page
// must go by the state at the server and not by its own last press when it is hidden.
it('others can get the seat of a player who was ready, but no longer is, while the page is hidden', async () => {
  const people = await openTable(server.port, 3)
  const [host, player] = people
  await player.ask('SET_READY', { ...player.seatFields, ready: false })
  await sitAs(player)
  press('ready-toggle')
  await host.until(({ players }) => players[1].ready, 'the player to be ready')
  const otherDevice = await ScriptedPlayer.connect(server.port)
  // The token comes from the storage, because the page may have received a new one when it took
  // the seat over.
  player.token = readLastPrivateRoom(host.roomId)?.reconnectToken ?? ''
  await otherDevice.rebind(player)
  await otherDevice.ask('SET_READY', { ...otherDevice.seatFields, ready: false })
  await waitFor(() => screen.getByTestId('playing-elsewhere'))
  await otherDevice.leave()
  await host.until(({ players }) => !players[1].connected, 'the other device to be gone')
  // The page was visible all along. The event alone makes it take the seat back from the device
  // that has gone.
  showPage('visible')
  await host.until(({ players }) => players[1].connected, 'the player to return')
  await untilPressable('ready-toggle')
  showPage('hidden')
  await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
  for (const person of people) await person.leave()
})

// The table is full, so a newcomer can get in solely through the seat of the hidden player. The
// first round returns before anybody takes the seat, the second one after somebody has.
it('while the page is hidden, others can get the seat of a player who is not ready, who returns to it as soon as it is free', async () => {
  const people = await openTable(server.port, 4)
  const [host, inMessenger] = people
  await inMessenger.ask('SET_READY', { ...inMessenger.seatFields, ready: false })
  await sitAs(inMessenger)
  showPage('hidden')
  await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
  showPage('visible')
  await host.until(({ players }) => players[1].connected, 'the player to return')

  showPage('hidden')
  await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
  const inBrowser = await ScriptedPlayer.connect(server.port)
  await inBrowser.join(host.roomId)
  // P2 proves that the newcomer got the seat of the hidden player.
  expect(inBrowser.seat).toBe('P2')
  showPage('visible')
  await waitFor(() =>
    expect(screen.getByTestId(id('banner-body')).textContent).toContain('somebody else needed your seat'),
  )
  // Nothing is pressed after this: the page takes P2 again by itself when the seat is free.
  await inBrowser.ask('LEAVE_ROOM', inBrowser.seatFields)
  await untilPressable('ready-toggle')
  expect(readLastPrivateRoom(host.roomId)?.playerId).toBe('P2')
  for (const person of [...people, inBrowser]) await person.leave()
})

it('a player who has lost the seat and joined another table in another tab is offered the way there', async () => {
  const [people, [player]] = await Promise.all([openTable(server.port, 4), openTable(server.port, 1)])
  const [host, away, ...others] = people
  await away.ask('SET_READY', { ...away.seatFields, ready: false })
  await sitAs(away)
  showPage('hidden')
  await host.until(({ players }) => players[1].isReplaceable, 'the free seat')
  const late = await ScriptedPlayer.connect(server.port)
  await late.join(host.roomId)
  showPage('visible')
  await untilShown('banner-body')

  const { roomId, token: reconnectToken, name: displayName } = player
  // Storing a seat at the second table has the effect of joining it in another tab, since the page
  // reads the same storage.
  const seat = { roomId, playerId: 'P1', reconnectToken, displayName, isHost: true, tableCode: roomId } as const
  act(() => void saveLastPrivateRoom(seat))
  const { textContent: otherTable } = await untilShown('return-to-table')
  expect(otherTable).toBe('Return to your table')
  await late.ask('LEAVE_ROOM', late.seatFields)
  await untilPressable('fresh-join-action')
  // Four players minus the one who left make three. The page did not take the free seat by itself,
  // because its player now sits at another table.
  expect(host.table?.players).toHaveLength(3)
  expect(readLastPrivateRoom()?.roomId).toBe(roomId)

  for (const person of [host, ...others]) await person.ask('LEAVE_ROOM', person.seatFields)
  await waitFor(() => screen.getByText('Table closed'))
  expect(screen.getByTestId(id('return-to-table')).getAttribute('href')).toBe(`/private-room/${roomId}`)
  for (const person of [...people, late, player]) await person.leave()
})

// The new server uses the same port but knows none of the old tables. The page must reconnect,
// learn that, and then stay silent.
it('after a restart of the server the page says that the table is gone, and stops polling', async () => {
  const [host] = await openTable(server.port, 1)
  await sitAs(host)
  const { port } = server
  await server.close()
  // The restart waits until the page has noticed the loss, so that it really has to connect again.
  await waitFor(() => expect(screen.getByTestId(id('connection-pill')).textContent).not.toBe('Connected'))
  server = await createGameServer({ port })
  await waitFor(() =>
    expect(screen.getByTestId(id('banner-body')).textContent).toBe(
      'This table no longer exists. The host may have closed it.',
    ),
  )
  // The spy sits on the base class, from which the sockets of the page inherit send. It therefore
  // also sees a connection that is already open.
  const send = vi.spyOn(WebSocket.prototype, 'send')
  await new Promise((resolve) => setTimeout(resolve, 6500))
  expect(send).not.toHaveBeenCalled()
})

it('a table that was closed on another page offers no seat', async () => {
  const [host] = await openTable(server.port, 1)
  await sitAs(host)
  const otherPlayer = await ScriptedPlayer.connect(server.port)
  host.token = readLastPrivateRoom(host.roomId)?.reconnectToken ?? ''
  await otherPlayer.rebind(host)
  await waitFor(() => screen.getByTestId('playing-elsewhere'))
  // This was the only player, so leaving closes the table while the page still shows that the seat
  // is used elsewhere.
  await otherPlayer.ask('LEAVE_ROOM', otherPlayer.seatFields)
  await untilShown('fresh-join-error')
  expect(screen.queryByTestId('playing-elsewhere')).toBeNull()
  await otherPlayer.leave()
})

// The friend at the old table must not wait for somebody who plays elsewhere. After the join, the
// friend is alone there and has become host.
it('joining another table leaves the previous one, so that nobody waits there', async () => {
  const [host, friend] = await openTable(server.port, 2)
  const [other] = await openTable(server.port, 1)
  const { roomId, token: reconnectToken, name: displayName } = host
  await host.leave()
  saveLastPrivateRoom({ roomId, playerId: 'P1', reconnectToken, displayName, isHost: true, tableCode: roomId })
  open(other.roomId)
  await untilPressable('fresh-join-action')
  await untilShown('return-to-table')
  press('fresh-join-action')
  const table = await friend.until(({ hostPlayerId }) => hostPlayerId === 'P2', 'the mark of the host')
  expect(table.players).toHaveLength(1)
  // P1 belongs to the player who opened the other table, so the newcomer gets P2.
  await waitFor(() => expect(readLastPrivateRoom(other.roomId)?.playerId).toBe('P2'))
  await other.leave()
  await friend.leave()
})

it('asks before it ends a match of which the page has not heard yet', async () => {
  const [friend] = await openTable(server.port, 1)
  const [host, second] = await openTable(server.port, 2)
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = second
  await second.leave()
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  open(friend.roomId)
  await untilPressable('fresh-join-action')
  // The page asks for the other table only while the player sees it.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  // The match begins while the page is not asking, so the page still believes that the other table
  // is waiting.
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  // This press discovers the match and takes no seat: the friend's table still has one player. The
  // next press is the player's consent, and the table then has two.
  press('fresh-join-action')
  await untilShown('return-to-match')
  expect(friend.table?.players).toHaveLength(1)
  press('fresh-join-action')
  await friend.until(({ players }) => players.length === 2, 'the new player')
  for (const player of [friend, host]) await player.leave()
})
