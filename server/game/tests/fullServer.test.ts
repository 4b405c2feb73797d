import { setTimeout as sleep } from 'node:timers/promises'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GameServer } from '../gameServer'
import { freshCode, NO_LIMITS, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

/** A small server that is full with this number of tables. */
const MAX_ROOMS = 12
const settings = { maxRooms: MAX_ROOMS, isBehindProxy: true, rates: NO_LIMITS }

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  vi.restoreAllMocks()
})

const connectFrom = ({ port }: GameServer, ip: string) =>
  ScriptedPlayer.connect(port, 'Guest', { headers: { 'x-forwarded-for': ip } })

/** Opens a table with two players, who may use different networks. */
async function openPair(server: GameServer, hostIp: string, guestIp = hostIp): Promise<ScriptedPlayer[]> {
  const host = await connectFrom(server, hostIp)
  await host.create(freshCode())
  const guest = await connectFrom(server, guestIp)
  await guest.join(host.roomId)
  return [host, guest]
}

async function openAlone(server: GameServer, ip: string): Promise<ScriptedPlayer> {
  const host = await connectFrom(server, ip)
  await host.create(freshCode())
  return host
}

const phaseOf = async (player: ScriptedPlayer) =>
  (await player.ask('GET_PUBLIC_STATE', { roomId: player.roomId })).publicSnapshot?.phase ?? 'closed'

/** Ways to fill the server with tables, each with another IP address. */
const ATTACKS: Record<string, (server: GameServer, index: number) => Promise<void>> = {
  'two players who leave': async (server, index) => {
    for (const player of await openPair(server, `198.51.100.${index}`)) await player.leave()
  },
  'players of two networks who leave': async (server, index) => {
    for (const player of await openPair(server, `198.51.100.${index}`, `203.0.113.${index}`)) await player.leave()
  },
  'matches that nobody plays': async (server, index) => {
    const players = await openPair(server, `198.51.100.${index}`)
    await players[0].ask('START_MATCH_WITH_BOTS', players[0].seatFields)
    for (const player of players) await player.leave()
  },
}

/** Fills the server. Expects that hosts who wait alone keep their tables, and that new ones can open some. */
async function expectRoomForHosts(server: GameServer, openTable: (index: number) => Promise<unknown>, waitMs: number) {
  const hosts = [await openAlone(server, '192.0.2.1')]
  for (let index = 1; index < MAX_ROOMS; index += 1) await openTable(index)
  await sleep(waitMs)
  for (let index = 2; index < 7; index += 1) hosts.push(await openAlone(server, `192.0.2.${index}`))
  expect(await Promise.all(hosts.map(phaseOf))).toEqual(Array(6).fill('LOBBY'))
}

it.each(Object.entries(ATTACKS))('unused tables give way to new hosts: %s', async (_, openTable) => {
  // With this scale, bots replace absent players after a second, and their match ends after six.
  await withServer({ settings: { ...settings, clockScale: 0.05 } }, (server) =>
    expectRoomForHosts(server, (index) => openTable(server, index), 1500),
  )
})

it('a household that keeps many tables open loses them first, whatever its IPv6 addresses', async () => {
  await withServer({ settings: { ...settings, maxRoomsPerIp: MAX_ROOMS } }, (server) =>
    expectRoomForHosts(server, (index) => openPair(server, `2001:db8:0:${(0x700 + index).toString(16)}::1`), 0),
  )
})

it('networks with several waiting rooms each lose them first if most tables are waiting rooms', async () => {
  await withServer({ settings }, (server) =>
    expectRoomForHosts(server, (index) => openPair(server, `198.51.100.${index % 4}`), 0),
  )
})

it('friends who wait for others keep their table, and new hosts are told that the server is full', async () => {
  await withServer({ settings }, async (server) => {
    const groups: ScriptedPlayer[][] = []
    for (let index = 0; index < MAX_ROOMS; index += 1) groups.push(await openPair(server, `192.0.2.${index + 1}`))
    await expect(openAlone(server, '198.51.100.1')).rejects.toThrow('Server is busy')
    expect(await Promise.all(groups.map(([host]) => phaseOf(host)))).toEqual(Array(MAX_ROOMS).fill('LOBBY'))
  })
})

it('a host who is sending the code to friends keeps the table, although others fill the server', async () => {
  await withServer({ settings }, async (server) => {
    const host = await openAlone(server, '192.0.2.1')
    await host.leave()
    for (let index = 1; index < MAX_ROOMS; index += 1) await openAlone(server, '198.51.100.1')
    // The player counts as away after three seconds.
    await sleep(3200)
    for (let index = 2; index < 7; index += 1) await openAlone(server, `192.0.2.${index}`)
    const page = await connectFrom(server, '192.0.2.1')
    await page.rebind(host)
    expect(await phaseOf(page)).toBe('LOBBY')
  })
})

it('the hosts of one network keep their tables while others have not been used for two minutes', async () => {
  // With this scale, two minutes take 1.2 seconds.
  await withServer({ settings: { ...settings, clockScale: 0.01 } }, async (server) => {
    for (let index = 0; index < MAX_ROOMS; index += 1) await (await openAlone(server, `198.51.100.${index}`)).leave()
    await sleep(1500)
    const hosts: ScriptedPlayer[] = []
    for (let index = 0; index < 6; index += 1) hosts.push(await openAlone(server, '192.0.2.1'))
    expect(await Promise.all(hosts.map(phaseOf))).toEqual(Array(6).fill('LOBBY'))
  })
})
