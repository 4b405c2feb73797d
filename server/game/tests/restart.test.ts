import { once } from 'node:events'
import { mkdtemp, readdir, readFile, rm, truncate, writeFile } from 'node:fs/promises'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GameServerBackend } from '../../backend/gameServerBackend'
import { createGameServer, type GameServer } from '../gameServer'
import { openRoomStorage } from '../roomStorage'
import { parseSavedRoom } from '../savedRoom'
import type { GameSettings } from '../settings'
import { openTableFile } from '../tableFile'
import { freshCode, openTable } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

let folder: string
const calls: [string, Record<string, unknown>][] = []
/** The name of the backend procedure that fails. */
let lostCallName = ''
let knowsAccounts = true
let failures = 0
const backend: GameServerBackend = {
  async userIdOf(token) {
    if (!knowsAccounts) throw new Error('away')
    return token
  },
  async call(name, args) {
    if (name === lostCallName) {
      failures += 1
      throw new Error('away')
    }
    calls.push([name, args])
    return { ok: name !== 'server_room_claim_v1' }
  },
}
const argumentsOf = (name: string) => calls.filter(([called]) => called === name).map(([, args]) => args)

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'velmora-tables-'))
  calls.length = 0
  lostCallName = ''
})
afterEach(() => rm(folder, { recursive: true }))

const open = async (settings: Partial<GameSettings> = {}) =>
  createGameServer({ port: 0, backend, settings, storage: openRoomStorage(folder) })

async function comeBack({ port }: GameServer, player: ScriptedPlayer): Promise<ScriptedPlayer> {
  const page = await ScriptedPlayer.connect(port, player.name)
  await page.rebind(player)
  return page
}

it('ends the rooms that it cannot save when it stops, and checks with the backend at the next start', async () => {
  let isListening = false
  let attempts = 0
  const opening = createGameServer({
    port: 0,
    backend: {
      ...backend,
      async call(name, args) {
        expect(isListening || name === 'server_rooms_lost_v1').toBe(true)
        attempts += 1
        if (attempts < 2) throw new Error('The backend is starting')
        return backend.call(name, args)
      },
    },
  })
  const server = await opening
  isListening = true
  const [host] = await openTable(server.port, 1, ['user-1'])
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await server.close()
  expect(argumentsOf('server_rooms_lost_v1')).toEqual([
    { p_kept: [], p_lost: [] },
    { p_kept: [], p_lost: [host.roomId] },
  ])
  expect(argumentsOf('server_match_start_v1')).toHaveLength(1)
})

it('stops even if a client keeps an idle connection open', async () => {
  const server = await open()
  const line = connect(server.port)
  await once(line, 'connect')
  await server.close()
  line.destroy()
})

it('restores waiting rooms and matches, and moves their deadlines by the downtime', async () => {
  const before = await open()
  const [host, guest] = await openTable(before.port, 2, ['user-1', 'user-2'])
  await guest.ask('SET_READY', { ...guest.seatFields, ready: false })
  const waitingTable = await host.until((table) => !table.players[1].ready)
  const [player, other] = await openTable(before.port, 2)
  await player.ask('START_MATCH_WITH_BOTS', player.seatFields)
  for (const lobbyPlayer of [player, other]) await lobbyPlayer.ask('ENTER_LIVE_TABLE', lobbyPlayer.seatFields)
  await player.until((table) => table.askTimingWindow, 'the first window')
  const cards = player.own?.hand
  await before.close()
  expect(argumentsOf('server_rooms_lost_v1').at(-1)).toEqual({ p_kept: [host.roomId, player.roomId], p_lost: [] })
  // Simulates that the machine's clock is set back by an hour.
  const { now } = Date
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now() - 3_600_000)

  const after = await open()
  expect(argumentsOf('server_rooms_lost_v1').at(-1)?.p_kept).toHaveLength(2)
  const returnedPlayers = await Promise.all([host, guest, player, other].map((one) => comeBack(after, one)))
  const restoredTable = await returnedPlayers[0].until((table) => table.players.every((seat) => seat.connected))
  expect(restoredTable.players).toEqual(waitingTable.players)
  expect(restoredTable.hostPlayerId).toBe('P1')
  const atTable = await returnedPlayers[2].until((table) => table.askTimingWindow)
  expect(returnedPlayers[2].own?.hand).toEqual(cards)
  // The turn has fifteen seconds, of which less than one has passed.
  const leftMs = (atTable.askTimingWindow?.deadlineMs ?? 0) - (atTable.serverTimeMs ?? 0)
  expect(leftMs).toBeGreaterThan(13_000)
  expect(leftMs).toBeLessThan(15_100)
  // The older token is still valid, because the page may have closed before it stored the newest one.
  await comeBack(after, host)
  await after.close()
  clock.mockRestore()
})

it('leaving while the server is down is free, and the others are told at once', async () => {
  const before = await open()
  const [host, leaving] = await openTable(before.port, 3, ['user-1', 'user-2', 'user-3'])
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  for (const one of [host, leaving]) await one.ask('ENTER_LIVE_TABLE', one.seatFields)
  await before.close()
  const after = await open()
  const returnedHost = await comeBack(after, host)
  const lobby = await ScriptedPlayer.connect(after.port)
  const { seatFields, token: reconnectToken } = leaving
  const isGone = () => returnedHost.table?.players[1].hasLeft ?? false
  // Without the id of a page, the request only means that the player has joined another table.
  await lobby.ask('LEAVE_ROOM', { ...seatFields, reconnectToken })
  expect(isGone()).toBe(false)
  await lobby.ask('LEAVE_ROOM', { ...seatFields, reconnectToken, page: 'page-2' })
  expect((await returnedHost.until(isGone)).players[1]).toMatchObject({ botTookOver: true })
  await expect(comeBack(after, leaving)).rejects.toThrow('Reconnect token')
  await after.close()
  expect(argumentsOf('server_seat_abandoned_v1')).toEqual([])
})

it('pays a match once whose end the backend had not confirmed, and restores the votes and the next room', async () => {
  const before = await open({ clockScale: 0.002 })
  const [host, guest] = await openTable(before.port, 2, ['user-1', 'user-2'])
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  const { roomId } = host
  lostCallName = 'server_match_end_v1'
  for (const one of [host, guest]) one.play()
  await expect.poll(() => failures).toBeGreaterThan(0)
  // The pages receive no result before the backend has stored it.
  expect(host.table?.rematch).toBeUndefined()
  await before.close()
  lostCallName = ''

  const after = await open()
  const [first, second] = await Promise.all([host, guest].map((one) => comeBack(after, one)))
  await first.until(({ rematch }) => rematch, 'the end of the match')
  expect(argumentsOf('server_match_end_v1')).toHaveLength(1)
  const code = freshCode()
  await second.ask('REACTION_MESSAGE', { roomId, reactionGlyph: 'RM:yes' })
  await first.ask('REACTION_MESSAGE', { roomId, reactionGlyph: `RC:${code}` })
  await after.close()

  const lastServer = await open()
  const page = await comeBack(lastServer, second)
  expect((await page.until(({ rematch }) => rematch)).rematch).toMatchObject({
    roomCode: code,
    votes: { P2: 'confirmed' },
  })
  const next = await ScriptedPlayer.connect(lastServer.port, 'Guest P2')
  await next.join(code, 'user-2')
  expect(next.seat).toBe('P2')
  await lastServer.close()

  // After another restart, the next room still expects the host.
  const nextServer = await open()
  const earlyPlayer = await comeBack(nextServer, next)
  const latePlayer = await ScriptedPlayer.connect(nextServer.port, 'Guest P1')
  await latePlayer.join(code, 'user-1')
  await earlyPlayer.until(({ phase }) => phase !== 'LOBBY', 'the match that begins by itself')
  await nextServer.close()
})

it('closes a finished room whose players never return, however often the server restarts', async () => {
  // With this scale, ten minutes take 2.4 s.
  const settings = { clockScale: 0.004, matchScale: 0.5 }
  const before = await open(settings)
  const [host] = await openTable(before.port, 1)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  host.play()
  await host.until(({ rematch }) => rematch, 'the end of the match')
  await before.close()
  expect(await readdir(folder)).toHaveLength(1)
  for (let starts = 0; starts < 4; starts += 1) {
    const after = await open(settings)
    await sleep(800)
    await after.close()
  }
  expect(await readdir(folder)).toHaveLength(0)
})

it('pays a player whose account was not confirmed before the restart, once the page has returned', async () => {
  knowsAccounts = false
  const before = await open()
  const [host, guest] = await openTable(before.port, 2, ['user-1'])
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await before.close()
  expect(argumentsOf('server_match_start_v1')).toEqual([])
  const after = await open()
  await comeBack(after, guest)
  const page = await ScriptedPlayer.connect(after.port)
  await page.rebind(host, { accessToken: 'user-1' })
  knowsAccounts = true
  await expect.poll(() => argumentsOf('server_match_start_v1')).toHaveLength(1)
  expect(argumentsOf('server_match_start_v1')[0].p_seats).toMatchObject([
    { user_id: 'user-1' },
    { user_id: null },
    {},
    {},
  ])
  await after.close()
})

/** Rewrites the record of a room as a server with other fields would have saved it. */
function changeFields(roomId: string): void {
  const file = openTableFile(join(folder, `${roomId}.table`))
  const { saved, atMs } = parseSavedRoom(file.read() ?? [])
  const { votes: _, lastReactionAtMs: __, ...room } = saved.room
  const seats = Object.entries(saved.seats).map(([id, { fillsSeats: _, seenHand: __, ...seat }]) => [id, seat])
  const { redealt: _redealt, actionEpoch: _actionEpoch, ...match } = saved.match ?? {}
  const others = { room: { ...room, mood: 'old' }, match: saved.match && { ...match, weather: 'old' } }
  file.replace(JSON.stringify({ ...saved, ...others, seats: Object.fromEntries(seats), matchVersion: 1, atMs }))
  file.close()
}

it('waiting rooms and finished tables survive an update that changes the fields, and nobody pays for the matches that end', async () => {
  const errorLog = vi.spyOn(console, 'error').mockImplementation(() => {})
  const before = await open({ matchScale: 0.01, begin: { handNumber: 1, lifelines: { A: 1, B: 1 } } })
  const [waiting, friend] = await openTable(before.port, 2)
  const [playing] = await openTable(before.port, 2, ['user-1', 'user-2'])
  const [winner, loser] = await openTable(before.port, 2, ['user-3', 'user-4'])
  for (const host of [playing, winner]) await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  for (const player of [winner, loser]) player.play()
  const { matchScore } = await winner.until(({ rematch }) => rematch, 'the end of the match')
  await before.close()
  for (const { roomId } of [waiting, playing, winner]) changeFields(roomId)

  const after = await open()
  const lobby = await comeBack(after, waiting)
  await comeBack(after, friend)
  await lobby.until(({ phase, players }) => phase === 'LOBBY' && players.every(({ connected }) => connected))
  expect(await lobby.errorOrOk(lobby.ask('START_MATCH_WITH_BOTS', lobby.seatFields))).toBe('OK')
  const result = await comeBack(after, winner)
  await comeBack(after, loser)
  expect(await result.until(({ rematch }) => rematch)).toMatchObject({ phase: 'CLOSED', matchScore })
  await result.ask('REACTION_MESSAGE', { roomId: winner.roomId, reactionGlyph: 'RM:yes' })
  await result.until(({ rematch }) => rematch?.votes.P1 === 'confirmed', 'the vote')

  await expect(comeBack(after, playing)).rejects.toThrow('the table was lost')
  const lostCodes = argumentsOf('server_rooms_lost_v1').flatMap(({ p_lost }) => p_lost)
  expect(lostCodes).toEqual([playing.roomId])
  expect(errorLog).toHaveBeenCalledOnce()
  errorLog.mockRestore()
  await after.close()
})

it('loses a room whose record is damaged, and no other', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  const before = await open()
  const hosts = (await Promise.all([1, 2, 3].map(() => openTable(before.port, 1)))).map(([host]) => host)
  for (const host of hosts) await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await before.close()
  const [changed, cutOff, whole] = hosts
  const fileOf = ({ roomId }: ScriptedPlayer) => join(folder, `${roomId}.table`)
  const rewrite = async (player: ScriptedPlayer, from: string, to: string) =>
    writeFile(fileOf(player), (await readFile(fileOf(player), 'latin1')).replaceAll(from, to), 'latin1')
  await rewrite(changed, '"P1"', '"P2"')
  await truncate(fileOf(cutOff), 3000)
  // The saved data cannot be used to take a seat.
  expect(await readFile(fileOf(whole), 'latin1')).not.toContain(whole.token)

  const after = await open()
  for (const host of [changed, cutOff]) await expect(comeBack(after, host)).rejects.toThrow('the table was lost')
  expect((await comeBack(after, whole)).own?.selfPlayerId).toBe('P1')
  const [, , begun, failed] = argumentsOf('server_rooms_lost_v1')
  expect(begun).toMatchObject({ p_kept: expect.arrayContaining([whole.roomId]) })
  const lostCodes = [begun, failed].flatMap((args) => args?.p_lost ?? [])
  expect(lostCodes.sort()).toEqual([changed, cutOff].map(({ roomId }) => roomId).sort())
  expect(await readdir(folder)).toHaveLength(1)
  expect(error).toHaveBeenCalledTimes(2)
  error.mockRestore()
  await after.close()
})

it('continues without a disk, logs that once, and saves the rooms again when the disk is back', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  const news = vi.spyOn(console, 'log').mockImplementation(() => {})
  const server = await open({ clockScale: 0.1 })
  const [host] = await openTable(server.port, 1)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  await rm(folder, { recursive: true })
  await writeFile(folder, 'no folder')
  host.play()
  await host.until((table) => table.completedTrickCount, 'a trick')
  expect(error).toHaveBeenCalledOnce()
  await rm(folder)
  await expect.poll(() => news.mock.calls.length).toBe(1)
  await server.close()
  const after = await open()
  expect((await comeBack(after, host)).own?.hand.length).toBeGreaterThan(0)
  await after.close()
  error.mockRestore()
  news.mockRestore()
})
