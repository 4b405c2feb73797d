import { fork } from 'node:child_process'
import { once } from 'node:events'
import { fileURLToPath } from 'node:url'
import { openTable } from '../../server/game/tests/openTable'
import type { ScriptedPlayer } from '../../server/game/tests/scriptedPlayer'
import { readPublicSnapshot, readReply } from '../../src/engine/wire/serverFrames'
import type { Usage } from './gameServerProcess'

const ROOMS = 500
const MEASURED_MS = 15_000
/** Two seconds for each card and word, on clocks ten times as fast. */
const THINK_MS = 200

/** From each command to the first table that comes after its answer. */
function timeCommands(player: ScriptedPlayer, times: number[]): void {
  const send = player.command.bind(player)
  let sentAt = 0
  let isAnswered = false
  player.watch = (frame) => {
    // Both may come in one piece, so nothing here may wait for the promise of the answer.
    if (isAnswered && readPublicSnapshot(frame)) {
      times.push(performance.now() - sentAt)
      sentAt = 0
    }
    const reply = readReply(frame)?.type
    if (reply === 'ERROR') sentAt = 0
    isAnswered = sentAt > 0 && (isAnswered || reply === 'OK')
  }
  player.command = (type, ...rest) => {
    // A wish for the next hand changes nothing until everybody has it.
    sentAt = type === 'START_NEXT_HAND' ? 0 : performance.now()
    return send(type, ...rest)
  }
}

/** How many tables one process carries at once, four people at each, on clocks ten times as fast. */
export async function benchGameServer(): Promise<string[]> {
  const server = fork(fileURLToPath(new URL('gameServerProcess.ts', import.meta.url)), {
    execArgv: ['--import', 'tsx', '--expose-gc'],
  })
  const ask = async (): Promise<Usage> => {
    server.send('usage')
    const [usage] = await once(server, 'message')
    return usage
  }
  try {
    const [port] = await once(server, 'message')
    const empty = await ask()
    const times: number[] = []
    const people: ScriptedPlayer[] = []
    for (let room = 0; room < ROOMS; room++) {
      const players = await openTable(port, 4)
      for (const player of players) {
        timeCommands(player, times)
        player.thinkMs = THINK_MS * (0.5 + Math.random())
        player.play()
      }
      await players[0].ask('START_MATCH', players[0].at)
      people.push(...players)
    }
    times.length = 0
    const before = await ask()
    const start = performance.now()
    await new Promise((resolve) => setTimeout(resolve, MEASURED_MS))
    const seconds = (performance.now() - start) / 1000
    const measured = times.toSorted((a, b) => a - b)
    const after = await ask()
    const at = (share: number) => `${measured[Math.floor(share * (measured.length - 1))].toFixed(1)} ms`
    const busy = ((after.cpuMs - before.cpuMs) / seconds / 10).toFixed(0)
    const kilobytes = ((after.heapBytes - empty.heapBytes) / ROOMS / 1024).toFixed(0)
    for (const player of people) player.socket.terminate()
    return [
      `game server: ${ROOMS} rooms of four people at once, clocks ten times as fast, ${busy} % of one core`,
      `game server, command to snapshot: median ${at(0.5)}, 99 % ${at(0.99)} (${Math.round(measured.length / seconds)} commands a second)`,
      `game server, memory: ${kilobytes} KB a room with its four connections`,
    ]
  } finally {
    server.kill()
  }
}
