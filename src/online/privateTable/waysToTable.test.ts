// @vitest-environment happy-dom
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { GameServerBackend } from '../../../server/backend/gameServerBackend'
import { createGameServer, type GameServer } from '../../../server/game/gameServer'
import { freshCode, NO_LIMITS, openTable } from '../../../server/game/tests/openTable'
import { ScriptedPlayer } from '../../../server/game/tests/scriptedPlayer'
import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { readLastPrivateRoom, saveLastPrivateRoom } from '../room/privateRoomSession'
import { createGameConnection } from '../socket/gameConnection'
import { FakeWebSocket } from '../socket/socket.fixture'
import type { PrivateTableFlowState } from './privateTableState'
import { createPrivateTable, type TableLink } from './privateTableStore'

/** Accepts any access token as an account id, and knows no prepared rooms. */
const backend: GameServerBackend = {
  userIdOf: async (token) => token,
  call: async (name) => ({ ok: name !== 'server_room_claim_v1' }),
}

let server: GameServer
/** A server whose matches end within milliseconds. */
let fastServer: GameServer
/**
 * The helpers add to this list whatever they open, so a test needs no clean-up code of its own
 * even if it fails halfway.
 */
const cleanUps: (() => unknown)[] = []

beforeAll(async () => {
  // Lets the pages under test talk to the real servers below over local connections.
  vi.stubGlobal('WebSocket', WebSocket)
  const settings = { rates: NO_LIMITS, maxRoomsPerIp: 1000, maxConnectionsPerIp: 1000 }
  // Port 0 makes the system pick a free port, which the tests read from `server.port`.
  server = await createGameServer({ port: 0, settings, backend })
  fastServer = await createGameServer({ port: 0, settings: { ...settings, matchScale: 0.0005 }, backend })
})
afterEach(async () => {
  // `splice(0)` empties the list while handing it over, so nothing is cleaned up a second time
  // after the next test.
  for (const cleanUp of cleanUps.splice(0)) await cleanUp()
  // A seat or guest identity stored by one test must not be found by the next.
  localStorage.clear()
  vi.restoreAllMocks()
})
afterAll(async () => {
  await server.close()
  await fastServer.close()
  // `restoreAllMocks` doesn't touch stubbed globals, so the socket stub lasts through all tests
  // and is undone here.
  vi.unstubAllGlobals()
})

/**
 * What holds for the player before they set out for a table. With no field set, it is a guest in a
 * visible tab who has no table and a working connection.
 */
type Situation = {
  accessToken?: string
  ownTable?: 'waiting' | 'playing'
  /** The player's own table is still open in another tab. */
  hasOtherTab?: boolean
  /** The connection is lost before the server's replies arrive, each of them once. */
  losesReplies?: boolean
  isHidden?: boolean
}

/**
 * Each entry is combined with every way in `WAYS`, and the key becomes the first half of the
 * test's name.
 */
const SITUATIONS: Readonly<Record<string, Situation>> = {
  'a guest': {},
  'a signed-in player': { accessToken: 'ann' },
  'a player who waits at another table': { ownTable: 'waiting' },
  'a player whose match is running': { ownTable: 'playing' },
  'a player whose match is running in another tab': { ownTable: 'playing', hasOtherTab: true },
  'a player whose connection is lost': { losesReplies: true },
  'a player who waits at another table and whose connection is lost': { ownTable: 'waiting', losesReplies: true },
  'a player in a hidden tab': { isHidden: true },
  'a player in a hidden tab who waits at another table in another tab': {
    isHidden: true,
    ownTable: 'waiting',
    hasOtherTab: true,
  },
}

/** Gives this device a seat at a table where a friend waits or plays. Returns the friend. */
async function sitAtOwnTable({ ownTable, hasOtherTab }: Situation): Promise<ScriptedPlayer | undefined> {
  if (!ownTable) return undefined
  const [friend, own] = await openTable(server.port, 2)
  cleanUps.push(
    () => friend.leave(),
    () => own.leave(),
  )
  if (ownTable === 'playing') {
    // The match needs both steps: the friend starts it, then the player's seat enters the live
    // table.
    await friend.ask('START_MATCH_WITH_BOTS', friend.seatFields)
    await own.ask('ENTER_LIVE_TABLE', own.seatFields)
  }
  // In the first case the scripted player plays the part of the other tab. It stays at the table
  // and takes on this device's guest id, so that both tabs belong to the same guest.
  if (hasOtherTab) await own.rebind(own, { guestId: loadOrCreateGuestIdentity().guestId })
  else await own.leave()
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = own
  // The page learns of the own table only from this stored seat. The tests read the same entry
  // later to see which table the player ended up with.
  saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
  return friend
}

/** Opens the page's way to a table, without the page. */
function openPage(
  { accessToken, losesReplies, isHidden = false }: Situation,
  link: TableLink | null,
  port = server.port,
) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isHidden ? 'hidden' : 'visible')
  const connection = createGameConnection({ url: `ws://127.0.0.1:${port}/ws`, autoConnect: true })
  const actions = { onSeated: vi.fn(), onInviteToTable: vi.fn(), onOpenPage: vi.fn() }
  const table = createPrivateTable(connection, link, actions)
  const seen: PrivateTableFlowState['kind'][] = []
  // Holds the kinds of flow state whose reply is still to be lost. It is empty unless the
  // situation asks for losses.
  const repliesToLose = new Set(losesReplies ? ['checking_own_table', 'creating', 'joining'] : [])
  // The request has been sent by the time of the microtask, but the reply cannot have arrived.
  const loseReply = () =>
    queueMicrotask(() => {
      connection.handleOffline()
      connection.handleOnline()
    })
  // The listener is added before the connection and the table start, so `seen` also gets the
  // changes that starting causes. Each of the three calls returns the function that undoes it.
  cleanUps.push(
    table.subscribe(() => {
      const { kind } = table.read().flow
      // Records changes of kind only: two updates in 'creating' followed by 'created' give
      // ['creating', 'created'].
      if (seen.at(-1) !== kind) seen.push(kind)
      // `delete` returns true only while the kind is in the set. The first 'joining' therefore
      // cuts the connection, and the 'joining' of a later attempt gets its reply.
      if (repliesToLose.delete(kind)) loseReply()
    }),
    connection.start(),
    table.start(),
  )
  // A guest is recognised in a rematch by the name.
  table.setPlayer('known', {
    displayName: 'Guest P2',
    ownName: 'Guest P2',
    guestId: loadOrCreateGuestIdentity().guestId,
    accessToken,
  })
  table.view()
  // `flow` is a function because the state changes after this return; a plain value would stay at
  // the first state.
  return { ...table, ...actions, seen, loseReply, flow: () => table.read().flow }
}
type OpenPage = ReturnType<typeof openPage>

/**
 * A test can pass the code itself when the table has to appear under a code that a page has
 * already tried.
 */
async function openFriendsTable(code = freshCode()): Promise<ScriptedPlayer> {
  const friend = await ScriptedPlayer.connect(server.port, 'Friend')
  await friend.create(code)
  cleanUps.push(() => friend.leave())
  return friend
}

/**
 * 'new' is the table under the code that the page proposes, and 'own' is the one from the stored
 * seat. With 'explained' no table opens, and the flow ends in 'not_invited'.
 */
type Result = 'new' | "friend's" | 'own' | 'explained'
/**
 * One way to a table, with what is expected of it. `go` returns as soon as the request is made,
 * and the test itself waits for the end.
 */
type Way = {
  go: (situation: Situation) => Promise<{ page: OpenPage; friendsCode?: string }>
  /** The table that the player gets if they have no other one, wait at another one, or play there. */
  results: readonly [none: Result, waiting: Result, playing: Result]
  /** The tables that the player is asked about before leaving them. */
  confirms: readonly (Situation['ownTable'] & string)[]
}

const WAYS: Readonly<Record<string, Way>> = {
  'creates a table': {
    async go(situation) {
      const page = openPage(situation, null)
      page.create()
      return { page }
    },
    results: ['new', 'new', 'new'],
    confirms: ['waiting', 'playing'],
  },
  'joins by code': {
    async go(situation) {
      const { roomId: friendsCode } = await openFriendsTable()
      const page = openPage(situation, null)
      page.join(friendsCode)
      return { page, friendsCode }
    },
    results: ["friend's", "friend's", "friend's"],
    confirms: ['playing'],
  },
  "opens a friend's link": {
    async go(situation) {
      const { roomId: friendsCode } = await openFriendsTable()
      return { page: openPage(situation, { purpose: 'invitation', code: friendsCode }), friendsCode }
    },
    results: ["friend's", "friend's", "friend's"],
    confirms: ['playing'],
  },
  'tries again after an invitation has failed': {
    async go(situation) {
      // Nobody has opened a table under this code yet, so the first attempt has to fail.
      const friendsCode = freshCode()
      const page = openPage(situation, { purpose: 'invitation', code: friendsCode })
      // A running match brings up the question first. The attempt fails only after the player has
      // agreed, so waiting for 'error' straight away would time out.
      if (situation.ownTable === 'playing') {
        await vi.waitFor(() => expect(page.flow().kind).toBe('leaves_table'))
        page.leaveOwnTable()
      }
      await vi.waitFor(() => expect(page.flow().kind).toBe('error'))
      // Opens the table under the very code that failed, so that the second attempt can succeed.
      await openFriendsTable(friendsCode)
      page.tryAgain()
      return { page, friendsCode }
    },
    results: ["friend's", "friend's", "friend's"],
    confirms: ['playing'],
  },
  'invites a friend': {
    go: async (situation) => ({ page: openPage(situation, { purpose: 'invite' }) }),
    results: ['new', 'own', 'explained'],
    confirms: [],
  },
}

/**
 * Pairs the 5 ways with the 9 situations, which makes 45 tests with names such as "a guest creates
 * a table".
 */
const CASES = Object.entries(WAYS).flatMap(([wayName, way]) =>
  Object.entries(SITUATIONS).map(([name, situation]) => [`${name} ${wayName}`, way, situation] as const),
)

it.each(CASES)('%s', async (_, way, situation) => {
  const { ownTable } = situation
  const friendAtOwnTable = await sitAtOwnTable(situation)
  const ownCode = friendAtOwnTable?.roomId
  const { page, friendsCode } = await way.go(situation)
  // The way is over when the page opens a table or explains why there is no invitation.
  const isSettled = () => page.onOpenPage.mock.calls.length > 0 || page.flow().kind === 'not_invited'
  // The flow may also stop at the question about the own table, and then it goes on only after
  // `leaveOwnTable`.
  await vi.waitFor(() => expect(isSettled() || page.flow().kind === 'leaves_table').toBe(true))
  if (!isSettled()) {
    expect(readLastPrivateRoom()?.roomId, 'the player keeps the own table until they agree to leave it').toBe(ownCode)
    page.leaveOwnTable()
    await vi.waitFor(() => expect(isSettled()).toBe(true))
  }
  // Checks both directions: the question must come where `confirms` lists it and nowhere else. A
  // player who waits at another table is asked before creating a table, but not before joining by
  // code.
  expect(page.seen.includes('leaves_table')).toBe(ownTable !== undefined && way.confirms.includes(ownTable))

  // For example, a player who waits at a table and invites a friend gets `results[1]`, which is
  // 'own'. The code is then `ownCode`, and `onInviteToTable` must have been called once with it.
  const result = way.results[ownTable === undefined ? 0 : ownTable === 'waiting' ? 1 : 2]
  const code = { new: page.read().proposedCode, "friend's": friendsCode, own: ownCode, explained: undefined }[result]
  // Comparing the whole list of calls also catches a table that is opened twice. The second
  // argument is false here, but true in the rematch test below.
  expect(page.onOpenPage.mock.calls).toEqual(code ? [[code, false]] : [])
  // Without a table to open, the stored seat must still be the one from before.
  expect(readLastPrivateRoom()?.roomId).toBe(code ?? ownCode)
  expect(page.onInviteToTable.mock.calls).toEqual(result === 'own' ? [[ownCode]] : [])
  // The player must not keep a seat at the table they left. In a waiting room the entry
  // disappears, so one player remains; in a match it stays in the list and is marked with
  // `hasLeft`.
  if (code !== ownCode && code)
    await friendAtOwnTable?.until(({ players }) => players.length === 1 || players[1].hasLeft, 'the free seat')
})

// Keeps the four situations without an own table, because here the previous table is the finished
// match itself.
it.each(Object.entries(SITUATIONS).filter(([, { ownTable }]) => ownTable === undefined))(
  '%s moves on to a rematch',
  async (_, situation) => {
    const { port } = fastServer
    // The second player gets the same access token as the page will, so the page comes back as the
    // same account or as a guest.
    const [host, own] = await openTable(port, 2, [undefined, situation.accessToken])
    cleanUps.push(() => host.leave())
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    for (const player of [host, own]) {
      // The vote has to wait until the snapshot contains a rematch.
      await player.until(({ rematch }) => rematch, 'the end of the match')
      await player.ask('REACTION_MESSAGE', { roomId: host.roomId, reactionGlyph: 'RM:yes' })
    }
    const { roomId, seat: playerId, token: reconnectToken, name: displayName } = own
    saveLastPrivateRoom({ roomId, playerId, reconnectToken, displayName, isHost: false, tableCode: roomId })
    const code = freshCode()
    await host.ask('REACTION_MESSAGE', { roomId, reactionGlyph: `RC:${code}` })
    // From here on the page acts for this player, using the seat saved above.
    await own.leave()
    const page = openPage(situation, { purpose: 'rematch', code }, port)
    const hostAtNextTable = await ScriptedPlayer.connect(port, host.name)
    cleanUps.push(() => hostAtNextTable.leave())
    await hostAtNextTable.join(code)
    await vi.waitFor(() => expect(page.onOpenPage.mock.calls).toEqual([[code, true]]))
    expect(page.seen, 'nobody waits for a report on the previous table').not.toContain('checking_own_table')
  },
)

it.each(Object.entries(SITUATIONS))('%s cancels a request while the reply is under way', async (_, situation) => {
  const ownCode = (await sitAtOwnTable(situation))?.roomId
  const friend = await openFriendsTable()
  // Notes the number of players after each frame that the friend receives, to show later that the
  // seat was really taken.
  const seats: number[] = []
  friend.onFrame = () => seats.push(friend.table?.players.length ?? 0)
  const page = openPage(situation, { purpose: 'invitation', code: friend.roomId })
  await new Promise<void>((resolve) => {
    const unsubscribe = page.subscribe(() => {
      // The answer is put off to a microtask, so the flow doesn't change while its listeners are
      // still being told of the question.
      if (page.flow().kind === 'leaves_table') queueMicrotask(page.leaveOwnTable)
      if (page.flow().kind !== 'joining') return
      unsubscribe()
      // One microtask later the request is out but unanswered, which is the moment at which the
      // cancelling has to work.
      queueMicrotask(resolve)
    })
  })
  page.dismiss()
  expect(page.flow()).toEqual({ kind: 'idle' })
  // The next request must not fail because the server still sees the player at the friend's table.
  page.create()
  // Players with a table of their own are asked first; the others get the new table directly.
  await vi.waitFor(() => expect(page.flow().kind).toMatch(/leaves_table|created/))
  await friend.until(({ players }) => players.length === 1, 'the free seat')
  // Without this check the test would also pass if the join had never reached the server.
  expect(seats).toContain(2)
  if (ownCode) expect(readLastPrivateRoom()?.roomId).toBe(ownCode)
})

it('a player who creates a table after joining has failed leaves no seat behind', async () => {
  const friend = await openFriendsTable()
  const seats: number[] = []
  friend.onFrame = () => seats.push(friend.table?.players.length ?? 0)
  const page = openPage({}, null)
  // Cuts the connection at each update in 'joining', not just at the first as `losesReplies` does,
  // so that repeated attempts fail too and the flow ends in 'error'.
  page.subscribe(() => page.flow().kind === 'joining' && page.loseReply())
  page.join(friend.roomId)
  await vi.waitFor(() => expect(page.flow().kind).toBe('error'))
  page.create()
  await vi.waitFor(() => expect(page.onOpenPage).toHaveBeenCalled())
  await friend.until(({ players }) => players.length === 1, 'the free seat')
  expect(seats).toContain(2)
})

it('a player who stays because a friend has come to the own table can join the friend’s table at the second attempt', async () => {
  const { roomId: ownCode } = (await sitAtOwnTable({ ownTable: 'waiting' })) ?? {}
  const [friend, host] = await openTable(server.port, 2)
  const { roomId: code, token: reconnectToken, name: displayName } = friend
  const nextPage = await ScriptedPlayer.connect(server.port, displayName)
  cleanUps.push(...[friend, host, nextPage].map((page) => () => page.leave()))
  // The friend moves to the player's own table, naming the seat held so far. The invitation below
  // still points to the friend's previous table.
  await nextPage.ask('JOIN_ROOM', { roomId: `${ownCode}`, displayName, ownSeat: { roomId: code, reconnectToken } })
  const tables = []
  // Both attempts use the same link. The first ends at the own table, where the friend now sits,
  // and the second at the linked one.
  for (let attempt = 1; attempt <= 2; attempt++) {
    const page = openPage({}, { purpose: 'invitation', code })
    await vi.waitFor(() => expect(page.onOpenPage).toHaveBeenCalled())
    tables.push(readLastPrivateRoom()?.roomId)
  }
  expect(tables).toEqual([ownCode, code])
})

it.each([
  ['joins a friend without another tap although the connection took long', true, undefined],
  ['stays there if the player no longer sees the page', false, undefined],
  ['stays there if the player has moved to another device', true, 'laptop'],
])('a player who waits at another table %s', async (_, isVisible, guestId) => {
  await sitAtOwnTable({ ownTable: 'waiting' })
  const own = readLastPrivateRoom()
  const player = await ScriptedPlayer.connect(server.port)
  cleanUps.push(() => player.leave())
  const request = { roomId: `${own?.roomId}`, displayName: 'Ann', reconnectToken: own?.reconnectToken }
  // Takes up the own seat over a second connection. With this device's guest id it remains the
  // page's seat; with 'laptop' it belongs to another device.
  await player.ask('JOIN_ROOM', { ...request, guestId: guestId ?? loadOrCreateGuestIdentity().guestId })

  const { roomId: code } = await openFriendsTable()
  vi.stubGlobal('WebSocket', FakeWebSocket)
  // Each look at the clock takes longer than the page waits for a connection.
  let nowMs = performance.now()
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (nowMs += 10_000))
  const page = openPage({}, { purpose: 'invitation', code })
  await vi.waitFor(() => expect(page.flow().kind).toBe('connection_unavailable'))
  clock.mockRestore()
  // The fake served only the first connection. The one made after `loseReply` uses the real client
  // and reaches the server.
  vi.stubGlobal('WebSocket', WebSocket)
  // `openPage` has reported a visible page, so the player turns away only while the connection is
  // pending.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isVisible ? 'visible' : 'hidden')
  page.loseReply()
  const joins = isVisible && !guestId
  await vi.waitFor(() => expect(page.flow().kind).toBe(joins ? 'joined' : 'error'))
  expect(readLastPrivateRoom()?.roomId).toBe(joins ? code : own?.roomId)
})
