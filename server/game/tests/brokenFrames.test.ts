import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, it } from 'vitest'
import { seededRandom } from '../../../src/engine/match/seededRandom'
import { ROOM_REQUESTS } from '../../../src/engine/wire/roomRequests'
import { NO_LIMITS, openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

const FRAMES = 10_000
const random = seededRandom(304)
const pickRandom = <Item>(items: readonly Item[]): Item => items[Math.floor(random() * items.length)]

const TYPES = [...Object.keys(ROOM_REQUESTS), 'NO_SUCH', '__proto__', 'constructor', '']
const VALUES: readonly unknown[] = [
  ...['', 'P1', 'P2', 'P9', 'OPEN', 'offer', 'RM:yes', 'J-hearts', '\u0000', 'x'.repeat(3000), '💥'],
  ...[0, -1, 60, 0.5, 2 ** 53, true, null, [], {}, [[]], { length: 4 }, { toString: 1 }],
]
const FIELDS = `roomId playerId displayName accessToken reconnectToken targetSeatId ready commandId bidValue cardId
  trumpOwner trumpMode playClosed chatText reactionGlyph toPlayerId voiceKind voicePayload __proto__`.split(/\s+/)

function brokenFrame(i: number, roomId: string): string {
  const kind = random()
  if (kind < 0.05)
    return pickRandom(['', '{', 'null', '[]', '7', '"x"', '{"type":7}', '{"requestId":{}}', '\u0000\uffff'])
  const fields = Array.from({ length: 6 }, () => [pickRandom(FIELDS), pickRandom(VALUES)])
  const frame = { roomId: pickRandom([roomId, 'NOSUCH', 7]), ...Object.fromEntries(fields) }
  const text = JSON.stringify({ ...frame, type: pickRandom(TYPES), requestId: pickRandom([`f${i}`, `f${i}`, '', 7]) })
  return kind < 0.1 ? text.slice(0, Math.floor(text.length * random())) : text
}

setFlagsFromString('--expose-gc')
const collectGarbage: () => void = runInNewContext('gc')

function usedMegabytes(): number {
  collectGarbage()
  return process.memoryUsage().heapUsed / 2 ** 20
}

it('ten thousand random and invalid frames cause no crash, no change of the match and no memory leak', async () => {
  // Some of the random frames are valid requests that can change a player's seat. They are not sent for P3, who has a
  // seat.
  const isDeed = (text: string) => /"type":"(LEAVE_ROOM|SELECT_SEAT|CREATE_ROOM|JOIN_ROOM)"/.test(text)
  // Slow enough that no phase of the match ends during the test, even on a busy machine.
  const settings = { rates: NO_LIMITS, maxConnectionsPerIp: 1000, matchScale: 100 }
  await withServer({ settings, random: seededRandom(8) }, async ({ port }) => {
    const players = await openTable(port, 4)
    const [host] = players
    await host.ask('START_MATCH', host.seatFields)
    for (const player of players) await player.ask('ENTER_LIVE_TABLE', player.seatFields)
    const before = await host.until((table) => table.askTimingWindow?.phase === 'OPENING')

    // P3 has a seat but is not on turn, so none of its frames may change anything.
    const stranger = await ScriptedPlayer.connect(port)
    for (const sender of [players[2], stranger]) {
      let openConnection = sender
      const usedBefore = usedMegabytes()
      for (let i = 0; i < FRAMES / 2; i++) {
        const text = brokenFrame(i, host.roomId)
        if (isDeed(text) && sender !== stranger) continue
        if (openConnection.closeCode !== null) {
          expect(openConnection.closeCode).toBe(1008)
          const next = await ScriptedPlayer.connect(port)
          if (sender !== stranger) await next.rebind(openConnection)
          openConnection = next
        }
        openConnection.socket.send(text)
        if (i % 50 === 0) await openConnection.ask('GET_PUBLIC_STATE', { roomId: host.roomId })
      }
      await openConnection.leave()
      expect(usedMegabytes() - usedBefore).toBeLessThan(5)
    }
    const { publicSnapshot: after } = await host.ask('GET_PUBLIC_STATE', host.seatFields)
    const comparableTable = (table: typeof after) => ({ ...table, revision: 0, serverTimeMs: 0, players: [] })
    expect(comparableTable(after)).toEqual(comparableTable(before))
    for (const player of players) await player.leave()
  })
})
