import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { seededRandom } from '../../../src/engine/match/seededRandom'
import { handleDisconnect } from '../disconnects'
import { createRoom, giveUpSeat, joinRoom, setReady, startWithBots } from '../lobbyRequests'
import { leave } from '../otherTables'
import { createRecords } from '../records/records'
import { HANDLERS } from '../requests'
import type { ClientConnection, SeatedPlayer } from '../room'
import { createRoomRegistry } from '../rooms/roomRegistry'
import { extendDisconnectDeadlines } from '../rooms/runRoom'
import { gameSettings } from '../settings'
import { createWarnOnce } from '../warnOnce'

const SECOND_MS = 1000
const ROOM_CODE = 'ROOM11'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const newConnection = (): ClientConnection => ({
  ip: '127.0.0.1',
  openedAtMs: 0,
  isOpen: true,
  isBehind: false,
  seated: null,
  page: undefined,
  send() {},
  sendFrame() {},
})

function seatOf({ seated }: ClientConnection): SeatedPlayer {
  if (!seated) throw new Error('No seat')
  return seated
}

type Situation = {
  /** False if the host has started the match without waiting for the player. */
  isReady?: boolean
  hasSeenHand?: boolean
  isGuest?: boolean
  /** False if the host is disconnected, too. */
  isHostThere?: boolean
  isBetweenHands?: boolean
  /** The player has left between two hands, but the server learns of it only during the next one. */
  isReportedLate?: boolean
}

/** Starts a match of a host, a player and two bots. All times are those of production, on a fake clock. */
async function startMatch({
  isReady = true,
  hasSeenHand = true,
  isGuest = false,
  isHostThere = true,
  isReportedLate = false,
  isBetweenHands = isReportedLate,
}: Situation = {}) {
  const payers: unknown[] = []
  const records = createRecords({
    userIdOf: async (token) => token,
    async call(name, args) {
      if (name === 'server_seat_abandoned_v1') payers.push(args.p_user_id)
      return { ok: true }
    },
  })
  const context = {
    settings: gameSettings({}),
    now: () => Date.now(),
    random: seededRandom(1),
    saveRoom() {},
    warnOnce: createWarnOnce(),
  }
  const registry = createRoomRegistry(context, records)
  setInterval(extendDisconnectDeadlines, SECOND_MS, registry)
  const [host, player] = [newConnection(), newConnection()]
  await createRoom(registry, host, { roomId: ROOM_CODE, displayName: 'Host', accessToken: 'host' })
  const accessToken = isGuest ? undefined : 'player'
  const { reconnectToken } = await joinRoom(registry, player, { roomId: ROOM_CODE, displayName: 'Player', accessToken })
  const { room, seat } = seatOf(player)
  setReady(seatOf(player), { ready: isReady })
  startWithBots(seatOf(host))
  const enterTable = (connection: ClientConnection) =>
    HANDLERS.ENTER_LIVE_TABLE(registry, connection, {
      requestId: 'enter',
      roomId: ROOM_CODE,
      playerId: seatOf(connection).seat.id,
    })
  enterTable(host)
  if (hasSeenHand) enterTable(player)
  do await vi.advanceTimersByTimeAsync(SECOND_MS)
  while (isBetweenHands && room.match?.phase !== 'SCORECARD')
  while (isReportedLate && room.match?.phase !== 'PLAYING') await vi.advanceTimersByTimeAsync(SECOND_MS)
  if (!isHostThere) handleDisconnect(host)
  return { registry, room, seat, player, payers, reconnectToken }
}

it('a bot plays for a disconnected player after 20 seconds', async () => {
  const { seat, player } = await startMatch()
  handleDisconnect(player)
  await vi.advanceTimersByTimeAsync(19 * SECOND_MS)
  expect(seat.isTakenOver).toBe(false)
  await vi.advanceTimersByTimeAsync(2 * SECOND_MS)
  expect(seat.isTakenOver).toBe(true)
})

const SITUATIONS: readonly [name: string, situation: Situation, pays: boolean][] = [
  ['who plays', {}, true],
  ['who was not ready and has not played', { isReady: false }, false],
  ['who has not seen a hand', { hasSeenHand: false }, false],
  ['who is a guest', { isGuest: true }, false],
  ['who leaves nobody alone', { isHostThere: false }, false],
  ['who leaves between two hands', { isBetweenHands: true }, false],
  ['who has left between two hands, before the next one began', { isReportedLate: true }, false],
]

it.each(SITUATIONS)('leaving has the right price for a player %s', async (_, situation, pays) => {
  const { registry, player, payers } = await startMatch(situation)
  leave(seatOf(player), registry)
  await vi.advanceTimersByTimeAsync(SECOND_MS)
  expect(payers).toEqual(pays ? ['player'] : [])
})

it.each(SITUATIONS)(
  'closing the page has the same price after 30 seconds for a player %s',
  async (_, situation, pays) => {
    const { player, payers } = await startMatch(situation)
    handleDisconnect(player)
    await vi.advanceTimersByTimeAsync(29 * SECOND_MS)
    expect(payers).toEqual([])
    await vi.advanceTimersByTimeAsync(60 * SECOND_MS)
    expect(payers).toEqual(pays ? ['player'] : [])
  },
)

it('a player who cancels joining when the match has just begun leaves at no cost, and a bot takes over at once', async () => {
  const { registry, room, seat, player, payers, reconnectToken } = await startMatch({
    isReady: false,
    hasSeenHand: false,
  })
  giveUpSeat(registry, player, room, { reconnectToken })
  expect(seat).toMatchObject({ isTakenOver: true, hasLeft: true })
  expect(player.seated).toBeNull()
  await vi.advanceTimersByTimeAsync(60 * SECOND_MS)
  expect(payers).toEqual([])
})

it('a player who cancels joining a match in which they take part keeps the seat, which no longer waits for this page', async () => {
  const { registry, room, seat, player, reconnectToken } = await startMatch()
  giveUpSeat(registry, player, room, { reconnectToken })
  expect(seat).toMatchObject({ hasLeft: false, connection: null })
  expect(player.seated).toBeNull()
  await vi.advanceTimersByTimeAsync(21 * SECOND_MS)
  expect(seat.isTakenOver).toBe(true)
})
