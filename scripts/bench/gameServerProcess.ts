// Runs the game server for its benchmark, and reports the processor time and memory that the server uses.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createGameServer } from '../../server/game/gameServer'
import type { Room } from '../../server/game/room'
import { gameSettings } from '../../server/game/settings'
import { openTableKeeper } from '../../server/game/tableKeeper'

export type Usage = Record<'cpuMs' | 'heapBytes' | 'compareKeeping' | 'keepingShare', number>

const folder = mkdtempSync(join(tmpdir(), 'velmora-bench-tables-'))
process.on('exit', () => rmSync(folder, { recursive: true }))
process.on('SIGTERM', () => process.exit())

function cpuMs(): number {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

const keeper = await openTableKeeper(folder)

/**
 * Saving is switched on and off in turn, so that both measurements have the same rooms and the same load from other
 * programs.
 */
const SLICE_MS = 2000
const work = { with: { cpuMs: 0, changes: 0 }, without: { cpuMs: 0, changes: 0 } }
let slice: keyof typeof work = 'with'

function compareKeeping(): void {
  let before = cpuMs()
  setInterval(() => {
    work[slice].cpuMs += cpuMs() - before
    before = cpuMs()
    slice = slice === 'with' ? 'without' : 'with'
  }, SLICE_MS).unref()
}

function keep(room: Room): void {
  work[slice].changes += 1
  if (slice === 'with') keeper.keep(room)
}

const many = { perSecond: 1e6, burst: 1e6 }
const server = await createGameServer({
  port: 0,
  keeper: { ...keeper, keep },
  settings: {
    clockScale: 0.1,
    maxRoomsPerAddress: 10_000,
    maxConnections: 10_000,
    maxConnectionsPerAddress: 10_000,
    rates: { ...gameSettings().rates, roomsOpened: many },
  },
})

const USAGE: Readonly<Record<keyof Usage, () => number>> = {
  cpuMs,
  compareKeeping() {
    for (const one of Object.values(work)) one.changes = 0
    compareKeeping()
    return 0
  },
  keepingShare: () => work.with.cpuMs / work.with.changes / (work.without.cpuMs / work.without.changes) - 1,
  /** Garbage collection blocks the server, so do not request this while response times are measured. */
  heapBytes() {
    globalThis.gc?.()
    const { heapUsed, external } = process.memoryUsage()
    return heapUsed + external
  },
}

process.on('message', (what: keyof Usage) => process.send?.(USAGE[what]()))
process.send?.(server.port)
