// Runs the game server for its benchmark, and reports the processor time and memory that the server uses.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createGameServer } from '../../server/game/gameServer'
import type { Room } from '../../server/game/room'
import { openRoomStorage } from '../../server/game/roomStorage'
import { gameSettings } from '../../server/game/settings'

export type UsageCommands = Record<'cpuMs' | 'heapBytes' | 'compareKeeping' | 'keepingShare', number>

const folder = mkdtempSync(join(tmpdir(), 'velmora-bench-tables-'))
process.on('exit', () => rmSync(folder, { recursive: true }))
process.on('SIGTERM', () => process.exit())

function cpuMs(): number {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

const storage = openRoomStorage(folder)

/**
 * The saving of rooms is switched on or off at this interval, to measure what it costs. Frequent switching gives both
 * measurements the same rooms and the same load from other programs.
 */
const MEASUREMENT_INTERVAL_MS = 2000
const measurements = { with: { cpuMs: 0, changes: 0 }, without: { cpuMs: 0, changes: 0 } }
let currentMode: keyof typeof measurements = 'with'

function compareStorageCost(): void {
  let before = cpuMs()
  setInterval(() => {
    measurements[currentMode].cpuMs += cpuMs() - before
    before = cpuMs()
    currentMode = currentMode === 'with' ? 'without' : 'with'
  }, MEASUREMENT_INTERVAL_MS).unref()
}

function saveRoom(room: Room): void {
  measurements[currentMode].changes += 1
  if (currentMode === 'with') storage.saveRoom(room)
}

const UNLIMITED_RATE = { perSecond: 1e6, burst: 1e6 }
const server = await createGameServer({
  port: 0,
  storage: { ...storage, saveRoom },
  settings: {
    clockScale: 0.1,
    maxRoomsPerIp: 10_000,
    maxConnections: 10_000,
    maxConnectionsPerIp: 10_000,
    rates: { ...gameSettings().rates, roomsOpened: UNLIMITED_RATE },
  },
})

const USAGE_COMMANDS: Readonly<Record<keyof UsageCommands, () => number>> = {
  cpuMs,
  compareKeeping() {
    for (const measurement of Object.values(measurements)) measurement.changes = 0
    compareStorageCost()
    return 0
  },
  keepingShare: () =>
    measurements.with.cpuMs / measurements.with.changes / (measurements.without.cpuMs / measurements.without.changes) -
    1,
  /** Garbage collection blocks the server, so do not request this while response times are measured. */
  heapBytes() {
    globalThis.gc?.()
    const { heapUsed, external } = process.memoryUsage()
    return heapUsed + external
  },
}

process.on('message', (metric: keyof UsageCommands) => process.send?.(USAGE_COMMANDS[metric]()))
process.send?.(server.port)
