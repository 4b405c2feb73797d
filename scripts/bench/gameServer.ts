/*
 * Forks one server process and several player processes, and steers them by messages. The server
 * first reports its port, then answers each request with one number. The players report when they
 * are seated, and two `go on` messages then mark the start and end of the measured time. The
 * comparison of storage cost and the final memory reading follow once the response times are in.
 */
import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { fileURLToPath } from 'node:url'
import type { UsageCommands } from './gameServerProcess'

const ROOM_COUNT = 500
const PLAYER_PROCESSES = 4
const MEASURED_MS = 15_000
/**
 * Covers eight of the server's 2-second intervals, four with saving and four without, plus half a
 * second to spare.
 */
const STORAGE_COMPARISON_MS = 16_500

function start(script: string, ...args: (string | number)[]): ChildProcess {
  // `--expose-gc` provides the `gc` function that the server calls before it reads its memory.
  const execArgv = ['--import', 'tsx', '--expose-gc']
  return fork(fileURLToPath(new URL(script, import.meta.url)), args.map(String), { execArgv })
}

/** Measures how many tables a single process can serve, with four players each and clocks ten times as fast. */
export async function benchGameServer(): Promise<string[]> {
  const server = start('gameServerProcess.ts')
  // Answers carry no name, so requests must be awaited one after the other.
  const requestUsage = async (metric: keyof UsageCommands): Promise<number> => {
    server.send(metric)
    const [usage] = await once(server, 'message')
    return usage
  }
  let players: ChildProcess[] = []
  const continuePlaying = () => players.map((playerProcess) => playerProcess.send('go on'))
  try {
    const [port] = await once(server, 'message')
    // Read before any room exists, so that it can be subtracted from the final reading.
    const emptyBytes = await requestUsage('heapBytes')
    players = Array.from({ length: PLAYER_PROCESSES }, () =>
      start('gameServerPlayers.ts', port, ROOM_COUNT / PLAYER_PROCESSES),
    )
    await Promise.all(players.map((playerProcess) => once(playerProcess, 'message')))
    // The first `go on` discards the times collected while the tables were filling; the second
    // makes the players send theirs.
    continuePlaying()
    const cpuBefore = await requestUsage('cpuMs')
    const from = performance.now()
    await new Promise((resolve) => setTimeout(resolve, MEASURED_MS))
    const seconds = (performance.now() - from) / 1000
    // The listeners are attached before the second `go on`, so no answer can be missed.
    const timings = Promise.all(players.map((playerProcess): Promise<number[][]> => once(playerProcess, 'message')))
    const cpuMs = (await requestUsage('cpuMs')) - cpuBefore
    continuePlaying()
    // `once` wraps each message in an array, so two levels are flattened: processes, then message
    // arguments.
    const times = (await timings).flat(2).sort((a, b) => a - b)
    await requestUsage('compareKeeping')
    await new Promise((resolve) => setTimeout(resolve, STORAGE_COMPARISON_MS))
    const keepingShare = await requestUsage('keepingShare')
    const kilobytes = (((await requestUsage('heapBytes')) - emptyBytes) / ROOM_COUNT / 1024).toFixed(0)
    const percentile = (share: number) => `${times[Math.floor(share * (times.length - 1))].toFixed(1)} ms`
    // Processor milliseconds per second divided by 10 give per cent of a core: 500 ms a second is
    // 50 %.
    return [
      `game server: ${ROOM_COUNT} rooms of four people at once, clocks ten times as fast, ${Math.round(times.length / seconds)} commands a second`,
      `game server, command to snapshot: median ${percentile(0.5)}, 99 % ${percentile(0.99)}`,
      // Unlike response times, processor time does not depend on other programs.
      `game server, processor: ${(cpuMs / times.length).toFixed(2)} ms a command, ${(cpuMs / seconds / 10).toFixed(0)} % of one core`,
      `game server, processor for tables that outlive it: ${(keepingShare * 100).toFixed(0)} % more`,
      `game server, memory: ${kilobytes} KB a room with its four connections`,
    ]
  } finally {
    for (const child of [server, ...players]) child.kill()
  }
}
