import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { fileURLToPath } from 'node:url'
import type { Usage } from './gameServerProcess'

const ROOMS = 500
const GROUPS = 4
const MEASURED_MS = 15_000
const COMPARED_MS = 16_500

function start(script: string, ...args: (string | number)[]): ChildProcess {
  const execArgv = ['--import', 'tsx', '--expose-gc', '--max-semi-space-size=64']
  return fork(fileURLToPath(new URL(script, import.meta.url)), args.map(String), { execArgv })
}

/** Measures how many tables a single process can serve, with four players each and clocks ten times as fast. */
export async function benchGameServer(): Promise<string[]> {
  const server = start('gameServerProcess.ts')
  const ask = async (what: keyof Usage): Promise<number> => {
    server.send(what)
    const [usage] = await once(server, 'message')
    return usage
  }
  let players: ChildProcess[] = []
  const tellPlayers = () => players.map((group) => group.send('go on'))
  try {
    const [port] = await once(server, 'message')
    const emptyBytes = await ask('heapBytes')
    players = Array.from({ length: GROUPS }, () => start('gameServerPlayers.ts', port, ROOMS / GROUPS))
    await Promise.all(players.map((group) => once(group, 'message')))
    tellPlayers()
    const cpuBefore = await ask('cpuMs')
    const from = performance.now()
    await new Promise((resolve) => setTimeout(resolve, MEASURED_MS))
    const seconds = (performance.now() - from) / 1000
    const heard = Promise.all(players.map((group): Promise<number[][]> => once(group, 'message')))
    const cpuMs = (await ask('cpuMs')) - cpuBefore
    tellPlayers()
    const times = (await heard).flat(2).sort((a, b) => a - b)
    await ask('compareKeeping')
    await new Promise((resolve) => setTimeout(resolve, COMPARED_MS))
    const keepingShare = await ask('keepingShare')
    const kilobytes = (((await ask('heapBytes')) - emptyBytes) / ROOMS / 1024).toFixed(0)
    const at = (share: number) => `${times[Math.floor(share * (times.length - 1))].toFixed(1)} ms`
    return [
      `game server: ${ROOMS} rooms of four people at once, clocks ten times as fast, ${Math.round(times.length / seconds)} commands a second`,
      `game server, command to snapshot: median ${at(0.5)}, 99 % ${at(0.99)}`,
      // Unlike response times, processor time does not depend on other programs.
      `game server, processor: ${(cpuMs / times.length).toFixed(2)} ms a command, ${(cpuMs / seconds / 10).toFixed(0)} % of one core`,
      `game server, processor for tables that outlive it: ${(keepingShare * 100).toFixed(0)} % more`,
      `game server, memory: ${kilobytes} KB a room with its four connections`,
    ]
  } finally {
    for (const child of [server, ...players]) child.kill()
  }
}
