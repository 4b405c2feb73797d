// The game server alone in a process, for its benchmark to ask what it takes.
import { createGameServer } from '../../server/game/gameServer'
import { gameSettings } from '../../server/game/settings'

export type Usage = { heapBytes: number; cpuMs: number }

const many = { perSecond: 1e6, burst: 1e6 }
const server = await createGameServer({
  port: 0,
  settings: {
    clockScale: 0.1,
    maxConnections: 10_000,
    maxConnectionsPerAddress: 10_000,
    rates: { ...gameSettings().rates, roomsOpened: many },
  },
})

process.on('message', () => {
  globalThis.gc?.()
  const { heapUsed, external } = process.memoryUsage()
  const { user, system } = process.cpuUsage()
  const usage: Usage = { heapBytes: heapUsed + external, cpuMs: (user + system) / 1000 }
  process.send?.(usage)
})
process.send?.(server.port)
