// The game server alone in a process, for its benchmark to ask what it takes.
import { createGameServer } from '../../server/game/gameServer'
import { gameSettings } from '../../server/game/settings'

export type Usage = Record<'cpuMs' | 'heapBytes', number>

const many = { perSecond: 1e6, burst: 1e6 }
const server = await createGameServer({
  port: 0,
  settings: {
    clockScale: 0.1,
    maxRoomsPerAddress: 10_000,
    maxConnections: 10_000,
    maxConnectionsPerAddress: 10_000,
    rates: { ...gameSettings().rates, roomsOpened: many },
  },
})

const USAGE: Readonly<Record<keyof Usage, () => number>> = {
  cpuMs() {
    const { user, system } = process.cpuUsage()
    return (user + system) / 1000
  },
  /** Holds everybody up for a moment, so nobody may ask while waits are measured. */
  heapBytes() {
    globalThis.gc?.()
    const { heapUsed, external } = process.memoryUsage()
    return heapUsed + external
  },
}

process.on('message', (what: keyof Usage) => process.send?.(USAGE[what]()))
process.send?.(server.port)
