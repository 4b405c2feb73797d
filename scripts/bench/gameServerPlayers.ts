// Some of the players of the game server's benchmark: one process for all of them would keep them waiting itself.
import { once } from 'node:events'
import { openTable } from '../../server/game/tests/openTable'
import type { ScriptedPlayer } from '../../server/game/tests/scriptedPlayer'
import { readPublicSnapshot, readReply } from '../../src/engine/wire/serverFrames'

/** Two seconds for each card and word, on clocks ten times as fast. */
const THINK_MS = 200

const [port, rooms] = process.argv.slice(2).map(Number)
const times: number[] = []

/** From each command to the first table that comes after its answer. */
function timeCommands(player: ScriptedPlayer): void {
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

for (let room = 0; room < rooms; room++) {
  const players = await openTable(port, 4)
  for (const player of players) {
    timeCommands(player)
    player.thinkMs = THINK_MS * (0.5 + Math.random())
    player.play()
  }
  await players[0].ask('START_MATCH', players[0].at)
}
process.send?.('seated')
await once(process, 'message')
times.length = 0
await once(process, 'message')
process.send?.(times)
