// @vitest-environment happy-dom
import { act, cleanup, createEvent, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { MemoryRouter, Route, Routes, useLocation } from 'react-router'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { NO_LIMITS, openTable } from '../../../server/game/tests/openTable'
import { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { reportDestinationGone } from '../../shell/history/leaveGuard'
import { repeatedTaps } from '../../shell/history/repeatedTapFilter'
import { failedInvite } from '../invites/inviteFriend'
import { readHostPreferences } from '../room/hostPreferences'
import { readLastPrivateRoom, saveLastPrivateRoom } from '../room/privateRoomSession'
import { PrivateTablePage } from './PrivateTablePage'

/**
 * Created with vi.hoisted because the mock below runs before ordinary declarations. The identity
 * sits in an object so that a test can replace it. No hook resets it, so a test that changes it
 * must set it back to guest.
 */
const plays = vi.hoisted(() => ({ who: { kind: 'guest' } as object }))
vi.mock('../../accounts/session/playerIdentity', async (original) => ({
  ...(await original<object>()),
  // Reads the identity on each render but does not tell React about a change. A test has to render
  // the page again after replacing it.
  useIdentity: () => plays.who,
}))

let server: GameServer

beforeAll(async () => {
  server = await createGameServer({ port: 0, settings: { rates: NO_LIMITS } })
  vi.stubGlobal('WebSocket', WebSocket)
  // Gives every request the address of the game server. The port is read on each call, because the
  // last test replaces the server.
  vi.stubGlobal('fetch', async () => Response.json({ wsUrl: `ws://127.0.0.1:${server.port}/ws` }))
})
// Clearing the storage also removes the guest identity and the stored seat, so each test begins as
// a new guest without a table.
afterEach(() => {
  cleanup()
  localStorage.clear()
  vi.restoreAllMocks()
})
afterAll(async () => {
  await server.close()
  vi.unstubAllGlobals()
})

/**
 * An output element has the role "status", by which untilAt finds it. It shows the path without
 * the query.
 */
const CurrentPath = () => <output>{useLocation().pathname}</output>

/**
 * A component of its own, so that a test can render the same tree again and keep the state of the
 * page.
 */
const App = ({ at }: { at: string }) => (
  <StrictMode>
    <MemoryRouter initialEntries={[at]}>
      <Routes>
        <Route path="/private-table" element={<PrivateTablePage />} />
        <Route path="*" element={<CurrentPath />} />
      </Routes>
    </MemoryRouter>
  </StrictMode>
)

const open = (address: string) => render(<App at={address} />)

/**
 * Throws if the element is missing, which lets waitFor repeat it until the button exists.
 */
const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))
const untilAt = (path: string) => waitFor(() => expect(screen.getByRole('status').textContent).toBe(path))

/** Waits for the question whether to leave a table for another one, and returns the id of the button that agrees. */
async function leaveOwnTable(text: RegExp): Promise<string> {
  // The button is returned and not pressed, so a test can check the question and then decide to
  // stay.
  const { textContent } = await waitFor(() => screen.getByTestId('private-table-leave-own'))
  expect(textContent).toMatch(text)
  return 'private-table-leave-own-leave'
}

// The storage is kept between the two attempts, and only the page is removed. The second one must
// find the stored seat P2 again, so the table has two players both times and not three. The code
// is in small letters, as a link may contain it.
it('an invite link that is opened twice leads to the same seat', async () => {
  const [host] = await openTable(server.port, 1)
  const { roomId } = host
  for (const attempt of [1, 2]) {
    open(`/private-table?join=${roomId.toLowerCase()}`)
    await untilAt(`/private-room/${roomId}`)
    expect(readLastPrivateRoom(roomId), `time ${attempt}`).toMatchObject({ playerId: 'P2', isHost: false })
    expect(host.table?.players).toHaveLength(2)
    // Removes the first page but not its stored seat, which the second attempt depends on.
    cleanup()
  }
  await host.leave()
})

it('an invitation shows only the code of its own table, until the player chooses another one after an error', async () => {
  const [host] = await openTable(server.port, 1)
  open('/private-table?join=NOSUCH')
  expect(screen.getByTestId('private-table-invitation').textContent).toContain('NOSUCH')
  expect(screen.queryByTestId('private-table-create-action')).toBeNull()
  await waitFor(() => screen.getByTestId('private-table-other-tables'))
  // The error alone does not bring the other ways to a table back. The player has to ask for them.
  expect(screen.queryByTestId('private-table-create-action')).toBeNull()
  press('private-table-other-tables')
  fireEvent.change(screen.getByTestId('private-table-join-code-input'), { target: { value: host.roomId } })
  press('private-table-join-action')
  expect(screen.queryByTestId('private-table-invitation')).toBeNull()
  await untilAt(`/private-room/${host.roomId}`)
  await host.leave()
})

it('an invitation to a table that has closed offers the way back to the own table instead of another try', async () => {
  const [[host], [friend]] = await Promise.all([openTable(server.port, 1), openTable(server.port, 1)])
  // The friend is alone at that table, so leaving closes it and the invitation leads nowhere.
  await friend.ask('LEAVE_ROOM', friend.seatFields)
  const { roomId, token: reconnectToken, name: displayName } = host
  saveLastPrivateRoom({ roomId, playerId: 'P1', reconnectToken, displayName, isHost: true, tableCode: roomId })
  open(`/private-table?join=${friend.roomId}`)
  await waitFor(() => screen.getByTestId('private-table-other-tables'))
  // Another try is pointless for a table that has closed, whereas a code that was never found does
  // offer one, as a later test shows.
  expect(screen.queryByTestId('private-table-invitation-retry')).toBeNull()
  fireEvent.click(await waitFor(() => screen.getByTestId('return-to-table-go')))
  await untilAt(`/private-room/${roomId}`)
  await Promise.all([host.leave(), friend.leave()])
})

it('takes no seat for an invited friend who cannot see the table because the phone is upright', async () => {
  const [host] = await openTable(server.port, 1)
  const media = Object.assign(new EventTarget(), { matches: true })
  vi.spyOn(window, 'matchMedia').mockReturnValue(media as MediaQueryList)
  open(`/private-table?join=${host.roomId}`)
  // Gives a premature join time to happen. The server runs locally and answers within
  // milliseconds, so half a second is ample for the check that follows.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(host.table?.players).toHaveLength(1)
  // The value has to change before the event, because a listener reads it when it is called.
  media.matches = false
  act(() => void media.dispatchEvent(new Event('change')))
  await untilAt(`/private-room/${host.roomId}`)
  await host.leave()
})

it('waits for the session before joining, so that a member is not seated as a guest', async () => {
  // The session is not known yet, but a member is expected. Joining now would seat that member as
  // a guest.
  plays.who = { kind: 'unknown', expectedId: 'ana' }
  const [host] = await openTable(server.port, 1)
  const { rerender } = open(`/private-table?join=${host.roomId}`)
  await waitFor(() => expect(screen.getByTestId('private-table-awaiting-connection-body')).toBeTruthy())
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(host.table?.players).toHaveLength(1)
  plays.who = { kind: 'guest' }
  // The replaced identity does not cause a render by itself, so the same page is rendered again
  // with it.
  rerender(<App at={`/private-table?join=${host.roomId}`} />)
  await untilAt(`/private-room/${host.roomId}`)
  await host.leave()
})

it('creates the table with another code when the first one is taken', async () => {
  // With 0 for every random number, each character of the code becomes A, which makes the first
  // code predictable.
  const random = vi.spyOn(Math, 'random').mockReturnValue(0)
  open('/private-table')
  press('private-table-create-action')
  await untilAt('/private-room/AAAAAA')
  expect(readHostPreferences('AAAAAA')).toMatchObject({ fillsSeats: true, opensVoice: false })
  cleanup()
  // Without a stored identity, the next page load creates another guest.
  localStorage.removeItem('velmora304.guestIdentity.v1')

  open('/private-table')
  // What the page draws while it opens still comes from 0, and what it draws later is random. A
  // retry can therefore arrive at a code other than AAAAAA.
  random.mockRestore()
  press('private-table-create-action')
  press(await leaveOwnTable(/A new one closes your table AAAAAA/))
  // This wait has to come first, because the next line reads the stored code once to build the
  // path it waits for. Read too early, that would still be AAAAAA.
  await waitFor(() => expect(readLastPrivateRoom()?.roomId).not.toBe('AAAAAA'))
  await untilAt(`/private-room/${readLastPrivateRoom()?.roomId}`)
  expect(readLastPrivateRoom()).toMatchObject({ playerId: 'P1', isHost: true })
})

// The first visit finds two free seats and goes straight to the open table. Two more players then
// fill it, so the second visit cannot invite anybody there and has to leave the choice to the
// player.
it('invites a friend to the table that is already open, and creates another one only on request', async () => {
  const [host, second] = await openTable(server.port, 2)
  const { roomId, token: reconnectToken, name: displayName } = host
  const seat = { roomId, playerId: 'P1', reconnectToken, displayName, isHost: true, tableCode: roomId } as const
  await host.leave()
  saveLastPrivateRoom(seat)
  open('/private-table?invite=friend')
  await untilAt(`/private-room/${roomId}`)
  // A guest cannot invite anybody, and the page of the table says so.
  expect(failedInvite.read()).toMatchObject({ roomId, failure: 'signed-out' })
  cleanup()

  const otherPlayers = [await ScriptedPlayer.connect(server.port), await ScriptedPlayer.connect(server.port)]
  for (const otherPlayer of otherPlayers) await otherPlayer.join(roomId)
  open('/private-table?invite=friend')
  await waitFor(() => screen.getByText(/^All seats at your table are taken/))
  expect(screen.getByTestId('return-to-table-go').getAttribute('href')).toBe(`/private-room/${roomId}`)
  // The four players are P1, whose connection is closed, the second player and the two newcomers.
  // Opening the page has cost nobody a seat.
  expect(second.table?.players).toHaveLength(4)
  press('private-table-create-action')
  press(await leaveOwnTable(/leaving your friends at table/))
  await waitFor(() => expect(readLastPrivateRoom()?.roomId).not.toBe(roomId))
  // The invitation is tried again for the new table and fails there for the same guest. Its record
  // must name the new table and not the old one.
  await waitFor(() => expect(failedInvite.read()?.roomId).toBe(readLastPrivateRoom()?.roomId))
  for (const person of [second, ...otherPlayers]) await person.leave()
})

// The stored seat belongs to a match with two people and two bots. The first part checks that the
// player can go back or stay, the second that the offer disappears once the seat is given up.
it('offers the way back to a match while it is running', async () => {
  const [host, second] = await openTable(server.port, 2)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = second
  await second.leave()
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  open('/private-table')
  await waitFor(() => screen.getByTestId('return-to-table-go'))
  // The link leads to the match and not to the waiting room, because the server reports that the
  // match has begun.
  expect(screen.getByTestId('return-to-table-go').getAttribute('href')).toBe(`/game?room=${roomId}`)
  press('private-table-create-action')
  await leaveOwnTable(/leaves the match at your table .* 1,500 coins/)
  press('private-table-leave-own-stay')
  // Staying must leave the stored seat untouched, or the player would lose the way back.
  expect(readLastPrivateRoom()?.roomId).toBe(roomId)
  cleanup()

  // Gives up the seat from another connection, as a second device would. The page still has the
  // seat in its storage and must find out that it is no longer valid.
  const page = await ScriptedPlayer.connect(server.port)
  await page.rebind(second)
  await page.ask('LEAVE_ROOM', page.seatFields)
  open('/private-table')
  await waitFor(() => expect(readLastPrivateRoom()).toBeNull())
  expect(screen.queryByTestId('return-to-table')).toBeNull()
  await page.leave()
  await host.leave()
})

it('an invitation during a match at another table asks before it ends that match, but not after its table has closed', async () => {
  const [friend] = await openTable(server.port, 1)
  const [host, second] = await openTable(server.port, 2)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = second
  await second.leave()
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  open(`/private-table?join=${friend.roomId}`)
  await waitFor(() => screen.getByTestId('private-table-return-to-match'))
  expect(screen.getByTestId('private-table-return-to-match').getAttribute('href')).toBe(`/game?room=${roomId}`)
  // Nothing has happened at either table before the player answers: the friend still sits alone,
  // and the stored seat is that of the match.
  expect(friend.table?.players).toHaveLength(1)
  expect(readLastPrivateRoom()?.roomId).toBe(roomId)

  // Reports that the address of the invitation leads nowhere any more. The question has then lost
  // its reason, since there is no table to leave the match for.
  act(() => reportDestinationGone(`/private-table?join=${friend.roomId}`))
  expect(screen.queryByTestId('private-table-leave-match')).toBeNull()
  // The match does not open by itself, because the player may be playing it in another window.
  await screen.findByTestId('return-to-table-go')
  cleanup()

  open(`/private-table?join=${friend.roomId}`)
  // Pressing inside waitFor repeats the attempt until the button is there, and it is pressed once.
  await waitFor(() => press('private-table-leave-match'))
  await untilAt(`/private-room/${friend.roomId}`)
  // During a match the seat remains in the list and is marked as left. In the waiting room, the
  // player disappears from the list instead.
  await host.until(({ players }) => players[1].hasLeft, 'the seat of a player who left')
  for (const player of [friend, host]) await player.leave()
})

// The stored table is still waiting when the invitation fails, so there is nothing to ask about
// then. The match begins before the retry, which must therefore check again and not rely on what
// the first attempt found.
it('an invitation that failed asks before it ends a match that has begun since', async () => {
  const [host, second] = await openTable(server.port, 2)
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = second
  await second.leave()
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  open('/private-table?join=NOSUCH')
  await waitFor(() => screen.getByTestId('private-table-invitation-retry'))
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  press('private-table-invitation-retry')
  await waitFor(() => screen.getByTestId('private-table-leave-match'))
  await host.leave()
})

it('cancelling a join frees the seat, and the player can join again', async () => {
  const [host] = await openTable(server.port, 1)
  // Collects the number of players from each frame. The seat may be taken for a few milliseconds,
  // which a check at intervals could miss.
  const seats: number[] = []
  host.onFrame = () => seats.push(host.table?.players.length ?? 0)
  open(`/private-table?join=${host.roomId}`)
  // The game server runs locally and responds within milliseconds, so there is little time to cancel.
  await waitFor(() => {
    // Throws until the join is under way, so waitFor tries again. The cancel button is pressed in
    // the same call that finds the text, which leaves no time for the join to finish in between.
    screen.getByText('Joining private room…')
    press('private-table-cancel-inflight')
  })
  // Two players were seen at some point, so the join did reach the server. The next line shows
  // that the seat was freed again and that the cancel did more than hide the progress.
  await waitFor(() => expect(seats).toContain(2))
  await host.until(({ players }) => players.length === 1)
  expect(readLastPrivateRoom()).toBeNull()

  // The code of the link is still in use after the cancel, so nothing has to be typed again.
  press('private-table-join-action')
  await untilAt(`/private-room/${host.roomId}`)
  expect(host.table?.players).toHaveLength(2)
  await host.leave()
})

it('a double tap on "Join Table" does not press the button that moves to its place', () => {
  // Listens in the capture phase, so the filter sees a click before the handlers of the page do.
  window.addEventListener('click', repeatedTaps.filter, true)
  open('/private-table')
  fireEvent.change(screen.getByTestId('private-table-join-code-input'), { target: { value: 'ZZZZZZ' } })
  fireEvent.click(screen.getByTestId('private-table-join-action'), { detail: 1 })
  const link = screen.getByTestId('private-table-unavailable-quick-play')
  // The detail of a click counts the taps in a row: 1 for the press on the join button, 2 for this
  // one, which lands on a link that was not there when the finger came down.
  const secondTap = createEvent.click(link, { detail: 2 })
  // The player has tapped before the panel with the link was shown.
  Object.defineProperty(secondTap, 'timeStamp', { value: 0 })
  fireEvent(link, secondTap)
  // Following the link would have replaced this page with the one that shows the path.
  expect(screen.getByTestId('private-table-shell')).toBeTruthy()
  // Removal needs the same function and the same capture flag. Otherwise the filter would stay
  // active in the following tests.
  window.removeEventListener('click', repeatedTaps.filter, true)
})

it('confirms that the link was copied if the browser cannot share it', async () => {
  // Lets copying succeed without a real clipboard, so the page reaches its confirmation.
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  open('/private-table')
  press('private-table-share-link')
  await waitFor(() => expect(screen.getByTestId('private-table-share-link').textContent).toBe('✓ Link copied'))
})

it('shows why a code is not valid', async () => {
  open('/private-table?tab=join')
  // The field is empty, and the message appears immediately without an answer of the server.
  press('private-table-join-action')
  expect(screen.getByRole('alert').textContent).toBe('Enter the 6-character code your friend shared.')
  // Pasted codes often contain spaces and small letters.
  fireEvent.change(screen.getByTestId('private-table-join-code-input'), { target: { value: ' zzzzzz ' } })
  // The message belongs to the previous input, so typing has to remove it before the next attempt.
  expect(screen.queryByRole('alert')).toBeNull()
  press('private-table-join-action')
  await waitFor(() =>
    expect(screen.getByTestId('private-table-unavailable-body').textContent).toBe(
      'Code ZZZZZZ: Table not found — please double-check the code and try again.',
    ),
  )
  // Changing the code also removes the panel about the table that was not found, even though five
  // characters are not a complete code.
  fireEvent.change(screen.getByTestId('private-table-join-code-input'), { target: { value: 'ZZZZZ' } })
  expect(screen.queryByTestId('private-table-unavailable-panel')).toBeNull()
})

it('keeps the seat on a device whose clock is more than a day ahead', async () => {
  const { port } = server
  await server.close()
  // The server's clock runs 26 hours behind, so the device appears 26 hours ahead of it, past the
  // limit of a day. A seat whose age is judged by comparing the two clocks would seem expired as
  // soon as it is stored.
  server = await createGameServer({ port, settings: { clockOffsetMs: -26 * 3600_000 } })
  open('/private-table')
  press('private-table-create-action')
  await waitFor(() => expect(readLastPrivateRoom()).toMatchObject({ playerId: 'P1', isHost: true }))
})
