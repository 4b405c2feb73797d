// Simulates some of the players for the game server's benchmark. A single process for all players would be a
// bottleneck.
import { once } from 'node:events'
import { openTable } from '../../server/game/tests/openTable'
import type { ScriptedPlayer } from '../../server/game/tests/scriptedPlayer'
import { readPublicSnapshot, readReply } from '../../src/engine/wire/serverFrames'

/**
 * The average time in milliseconds that a simulated player takes for a card or bid. It stands for two seconds of a
 * real match, because the clocks of this server run ten times as fast.
 */
const THINK_MS = 200

const [port, rooms] = process.argv.slice(2).map(Number)
const responseTimes: number[] = []

/** Measures the time from each command to the first snapshot after its response. */
function timeCommands(player: ScriptedPlayer): void {
  const send = player.command.bind(player)
  let sentAt = 0
  let isAnswered = false
  player.onFrame = (frame) => {
    // Response and snapshot can arrive in the same network packet, so awaiting the response's promise would miss the
    // snapshot.
    if (isAnswered && readPublicSnapshot(frame)) {
      responseTimes.push(performance.now() - sentAt)
      sentAt = 0
    }
    const reply = readReply(frame)?.type
    if (reply === 'ERROR') sentAt = 0
    isAnswered = sentAt > 0 && (isAnswered || reply === 'OK')
  }
  player.command = (type, ...rest) => {
    // `START_NEXT_HAND` changes nothing until all players have sent it, so its response time is not measured.
    sentAt = type === 'START_NEXT_HAND' ? 0 : performance.now()
    return send(type, ...rest)
  }
}

for (let room = 0; room < rooms; room++) {
  const players = await openTable(port, 4)
  for (const player of players) {
    timeCommands(player)
    player.moveDelayMs = THINK_MS * (0.5 + Math.random())
    player.play()
  }
  await players[0].ask('START_MATCH', players[0].seatFields)
}
process.send?.('seated')
await once(process, 'message')
responseTimes.length = 0
await once(process, 'message')
process.send?.(responseTimes)
