import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it, vi } from 'vitest'
import { createMatch, nextMatchDeadline, updateMatch } from '../../../src/engine/match/match'
import { ONLINE_MATCH_SETTINGS } from '../../../src/engine/match/matchSettings'
import { seededRandom } from '../../../src/engine/match/seededRandom'
import { PAGE_HIDDEN_CODE } from '../../../src/engine/wire/serverFrames'
import type { GameServerBackend } from '../../backend/gameServerBackend'
import { openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

/** With this scale, two minutes take 1.2 s. */
const settings = { clockScale: 0.01 }

function recordingBackend() {
  const calls: [string, Record<string, unknown>][] = []
  const backend: GameServerBackend = {
    userIdOf: async (token) => (token.startsWith('user-') ? token : undefined),
    call: async (name, args) => {
      calls.push([name, args])
      return { ok: true }
    },
  }
  const argumentsOf = (name: string) => calls.filter(([called]) => called === name).map(([, args]) => args)
  return { backend, argumentsOf }
}

const findSeat = (player: ScriptedPlayer, seat: string) =>
  player.table?.players.find((one) => one.playerId === seat) ?? { connected: false, botTookOver: false }

it('a bot plays for a disconnected player, who gets the seat back at once', async () => {
  const { backend, argumentsOf } = recordingBackend()
  await withServer({ settings, backend }, async ({ port }) => {
    const [host, dropped] = await openTable(port, 2, ['user-1', 'user-2'])
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    // Slow enough for the first hand to last until the end of this test.
    host.moveDelayMs = 90
    host.play()
    await host.until((table) => table.phase === 'PLAYING', 'the first card')
    await dropped.ask('ENTER_LIVE_TABLE', dropped.seatFields)
    await dropped.leave()
    await host.until(() => findSeat(host, 'P2').botTookOver, 'the computer player')

    const page = await ScriptedPlayer.connect(port)
    await page.rebind(dropped)
    await page.until(() => findSeat(page, 'P2').connected && !findSeat(page, 'P2').botTookOver, 'the seat')
    expect(page.own?.selfPlayerId).toBe('P2')
    // The close event of an older connection must have no effect.
    const newest = await ScriptedPlayer.connect(port)
    await newest.rebind(page)
    await page.leave()
    await newest.until(() => findSeat(newest, 'P2').connected)
    await newest.leave()

    await expect
      .poll(() => argumentsOf('server_seat_abandoned_v1'))
      .toEqual([{ p_room_id: host.roomId, p_user_id: 'user-2' }])
    await expect
      .poll(() => host.table?.players[1].droppedAtMs && Date.now() - host.table.players[1].droppedAtMs)
      .toBeGreaterThan(120_000 * settings.clockScale)
    const latePlayer = await ScriptedPlayer.connect(port)
    // A guest needs the token to return, a member only the room code.
    await expect(latePlayer.join(host.roomId)).rejects.toThrow('cannot join after match start')
    const readTable = () =>
      latePlayer.errorOrOk(latePlayer.ask('GET_PUBLIC_STATE', { roomId: host.roomId, reconnectToken: newest.token }))
    expect(await readTable()).toBe('OK')
    await latePlayer.rebind(newest)
    await latePlayer.until(() => !findSeat(latePlayer, 'P2').botTookOver, 'the seat after a long absence')
    await latePlayer.leave()
    const otherDevice = await ScriptedPlayer.connect(port)
    await otherDevice.join(host.roomId, 'user-2')
    expect(otherDevice.seat).toBe('P2')
    await otherDevice.ask('LEAVE_ROOM', otherDevice.seatFields)
    expect(findSeat(host, 'P2')).toMatchObject({ botTookOver: true, hasLeft: true })
    const after = await ScriptedPlayer.connect(port)
    const gone = { roomId: host.roomId, reconnectToken: otherDevice.token }
    expect(await after.errorOrOk(after.ask('GET_PUBLIC_STATE', gone))).toBe('Reconnect token unknown')
    await after.leave()
    await otherDevice.leave()
    await host.leave()
  })
})

it('after two minutes others can get a seat in the waiting room, and another player is host; later the seat is free', async () => {
  await withServer({ settings: { clockScale: 0.004 } }, async ({ port }) => {
    const [host, friend, guest] = await openTable(port, 3)
    for (const player of [friend, host]) await player.leave()
    await guest.until(() => !findSeat(guest, 'P2').connected, 'the friend to be away')
    // Nobody gets the seat of a player who was ready before that.
    expect(findSeat(guest, 'P2')).not.toHaveProperty('isReplaceable')
    await guest.until(({ hostPlayerId }) => hostPlayerId === 'P3', 'the mark of the host')
    expect(guest.table?.players).toMatchObject([{ isReplaceable: true }, { isReplaceable: true }, { connected: true }])
    await guest.until(({ players }) => players.length === 1, 'the others to be gone')
    const latePlayer = await ScriptedPlayer.connect(port)
    await expect(latePlayer.rebind(host)).rejects.toThrow('Reconnect token expired')
    await latePlayer.leave()
    await guest.leave()
  })
})

it('keeps the waiting room of a single player who is sending the code to friends', async () => {
  await withServer({ settings }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    await host.leave()
    // This is five minutes on the room's clock.
    await sleep(3000)
    const guest = await ScriptedPlayer.connect(port)
    await guest.join(host.roomId)
    const returningPlayer = await ScriptedPlayer.connect(port)
    await returningPlayer.rebind(host)
    expect((await returningPlayer.until((table) => table.players.length === 2)).hostPlayerId).toBe('P1')
    await guest.leave()
    await returningPlayer.leave()

    // The absent host keeps the seat, but a connected player becomes host.
    await sleep(1500)
    const friend = await ScriptedPlayer.connect(port)
    await friend.join(host.roomId)
    const table = await friend.until(({ hostPlayerId }) => hostPlayerId === friend.seat, 'the mark of the host')
    expect(table.players).toHaveLength(3)
    await friend.leave()
  })
})

it('keeps the seats of players who look at another page, and gives away the one whose player left first', async () => {
  await withServer({ settings }, async ({ port }) => {
    const [host, second, third, fourth] = await openTable(port, 4)
    for (const player of [third, second]) {
      await player.ask('SET_READY', { ...player.seatFields, ready: false })
      player.socket.close(PAGE_HIDDEN_CODE)
      await host.until(() => !findSeat(host, player.seat).connected, 'the player to be away')
    }
    // This is more than three minutes on the room's clock.
    await sleep(2000)
    const newcomer = await ScriptedPlayer.connect(port, 'Newcomer')
    await newcomer.join(host.roomId)
    expect(newcomer.seat).toBe('P3')
    const returned = await ScriptedPlayer.connect(port)
    await returned.rebind(second)
    expect(returned.seat).toBe('P2')
    for (const player of [host, fourth, newcomer, returned]) await player.leave()
  })
})

it('waits for players whose page is still loading the table', async () => {
  // Some deals are invalid and shown for ten seconds. This seed avoids them.
  const random = seededRandom(1)
  await withServer({ settings: { clockScale: 1 }, random }, async ({ port }) => {
    const waitingPlayers = await openTable(port, 2)
    await waitingPlayers[0].ask('START_MATCH_WITH_BOTS', waitingPlayers[0].seatFields)
    for (const page of waitingPlayers) await page.leave()
    const quick = await ScriptedPlayer.connect(port)
    await quick.rebind(waitingPlayers[0])
    await quick.ask('ENTER_LIVE_TABLE', quick.seatFields)
    const slow = await ScriptedPlayer.connect(port)
    await slow.rebind(waitingPlayers[1])
    await slow.until((table) => table.phase === 'FIRST_ASKING')
    expect(slow.table?.askTimingWindow).toBeUndefined()
    await slow.ask('ENTER_LIVE_TABLE', slow.seatFields)
    await slow.until((table) => table.askTimingWindow, 'the first window')
    await quick.leave()
    await slow.leave()
  })
})

it('ends a match after an error, and the other tables continue', async () => {
  const errorLog = vi.spyOn(console, 'error').mockImplementation(() => {})
  const dice = seededRandom(1)
  let isBroken = false
  const random = () => {
    if (isBroken) throw new Error('no dice')
    return dice()
  }
  await withServer({ settings, random }, async ({ port }) => {
    const [player] = await openTable(port, 1)
    await player.ask('START_MATCH_WITH_BOTS', player.seatFields)
    isBroken = true
    await player.until((table) => table.abandoned && table.phase === 'CLOSED', 'the end of the match')
    isBroken = false
    const [other] = await openTable(port, 1)
    expect(await other.errorOrOk(other.ask('START_MATCH_WITH_BOTS', other.seatFields))).toBe('OK')
    expect(errorLog).toHaveBeenCalledOnce()
    await player.leave()
    await other.leave()
  })
  errorLog.mockRestore()
})

it('an abandoned match has no further deadlines', () => {
  const matchContext = { now: 0, random: seededRandom(1) }
  let { match } = createMatch(ONLINE_MATCH_SETTINGS, { P1: true, P2: true, P3: true, P4: true }, matchContext)
  for (const kind of ['tick', 'tablesReady', 'abandon'] as const)
    match = updateMatch(match, { kind }, matchContext).match
  expect([match.phase, nextMatchDeadline(match)]).toEqual(['FIRST_ASK_OPEN', null])
})

it('ends a match that everybody has left, and never waits longer than the timers', async () => {
  const { backend, argumentsOf } = recordingBackend()
  await withServer({ settings, backend }, async ({ port }) => {
    const idle = await openTable(port, 4)
    await idle[0].ask('START_MATCH', idle[0].seatFields)
    // Nobody makes a move, so the turn timers bid, pass and play.
    await idle[0].until((table) => table.completedTrickCount, 'a trick without anybody')
    for (const player of idle) await player.leave()
    await expect
      .poll(() => argumentsOf('server_match_end_v1'))
      .toMatchObject([{ p_room_id: idle[0].roomId, p_result: { abandoned: true, winner_team: null } }])
    const latePlayer = await ScriptedPlayer.connect(port)
    const readTable = () => latePlayer.errorOrOk(latePlayer.ask('GET_PUBLIC_STATE', { roomId: idle[0].roomId }))
    await expect.poll(readTable).toBe('Room is closed')
    await latePlayer.leave()
  })
})

it('frees no seat because the server itself was blocked', async () => {
  const { backend, argumentsOf } = recordingBackend()
  await withServer({ settings, backend }, async ({ port }) => {
    const [host, guest] = await openTable(port, 2, ['user-1', 'user-2'])
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await guest.ask('ENTER_LIVE_TABLE', guest.seatFields)
    await host.until((table) => table.phase === 'PLAYING', 'the first card')
    await guest.leave()
    const endMs = Date.now() + 4000
    while (Date.now() < endMs);
    const page = await ScriptedPlayer.connect(port)
    await page.rebind(guest)
    expect(argumentsOf('server_seat_abandoned_v1')).toEqual([])
    await page.leave()
    await host.leave()
  })
})

it('leaving is free while the whole table is disconnected', async () => {
  const { backend, argumentsOf } = recordingBackend()
  await withServer({ settings, backend }, async ({ port }) => {
    const players = await openTable(port, 2, ['user-1', 'user-2'])
    await players[0].ask('START_MATCH_WITH_BOTS', players[0].seatFields)
    for (const player of players) await player.ask('ENTER_LIVE_TABLE', player.seatFields)
    await players[0].until((table) => table.phase === 'PLAYING', 'the first card')
    await Promise.all(players.map((player) => player.leave()))
    await expect.poll(() => argumentsOf('server_match_end_v1')).toHaveLength(1)
    expect(argumentsOf('server_seat_abandoned_v1')).toEqual([])
  })
})

it('leaving is free for a player who has not seen a hand yet', async () => {
  const { backend, argumentsOf } = recordingBackend()
  await withServer({ settings, backend }, async ({ port }) => {
    const [host, leaving, player] = await openTable(port, 3, ['user-1', 'user-2', 'user-3'])
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await leaving.ask('LEAVE_ROOM', leaving.seatFields)
    await player.ask('ENTER_LIVE_TABLE', player.seatFields)
    await player.ask('LEAVE_ROOM', player.seatFields)
    await expect
      .poll(() => argumentsOf('server_seat_abandoned_v1'))
      .toEqual([{ p_room_id: host.roomId, p_user_id: 'user-3' }])
    for (const seatedPlayer of [host, leaving, player]) await seatedPlayer.leave()
  })
})

it('a player who was not ready pays for leaving only after a first move, and the pages know', async () => {
  const { backend, argumentsOf } = recordingBackend()
  await withServer({ settings, backend }, async ({ port }) => {
    const [host, absent, leaving] = await openTable(port, 3, ['user-1', 'user-2', 'user-3'])
    for (const player of [absent, leaving]) await player.ask('SET_READY', { ...player.seatFields, ready: false })
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    host.moveDelayMs = 90
    for (const player of [host, leaving]) player.play()
    await host.until(({ phase, players }) => phase === 'PLAYING' && players[2].ready, 'a card of the third player')
    expect(host.table?.players.map(({ ready }) => ready)).toEqual([true, false, true, true])
    await absent.leave()
    await leaving.leave()
    await expect
      .poll(() => argumentsOf('server_seat_abandoned_v1'))
      .toEqual([{ p_room_id: host.roomId, p_user_id: 'user-3' }])
    await host.leave()
  })
})
