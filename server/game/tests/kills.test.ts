import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { expect, it } from 'vitest'
import { readPublicSnapshot } from '../../../src/engine/wire/serverFrames'
import { openTable } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'
import type { Opening } from './serverProcess'

const ROOMS = 25
const KILLS = 8

async function loadServer(): Promise<ChildProcess> {
  const script = fileURLToPath(new URL('serverProcess.ts', import.meta.url))
  const server = fork(script, { execArgv: [...process.execArgv, '--import', 'tsx'] })
  await once(server, 'message')
  return server
}

/** Records what a seat has seen at a table, and reports anything that is undone later. */
function createWitness(problems: string[]) {
  let hand = 0
  let cards: string[] = []
  let lastAsks: unknown[] = []
  let playedCount = 0

  function checkTable({ table, own, seat, roomId }: ScriptedPlayer): void {
    if (!table || !own || own.selfPlayerId !== seat) return
    if (table.handNumber !== hand) {
      hand = table.handNumber
      cards = []
      lastAsks = []
    }
    const where = `${roomId} ${seat}, hand ${hand}`
    for (const { id } of own.hand) if (cards.includes(id)) problems.push(`${where}: ${id} is back`)
    const askHistory = table.askHistory ?? []
    // A hand that is dealt again starts without bids.
    if (table.phase === 'PLAYING' && askHistory.length < lastAsks.length) problems.push(`${where}: a bid is gone`)
    if (table.phase === 'PLAYING') lastAsks = [...askHistory]
  }

  return {
    watch(player: ScriptedPlayer): void {
      const send = player.command.bind(player)
      // The player's own cards are received before the table.
      player.onFrame = (frame) => readPublicSnapshot(frame) && queueMicrotask(() => checkTable(player))
      player.command = async (type, fields = {}, ...rest) => {
        const inHand = player.table?.handNumber
        const reply = await send(type, fields, ...rest)
        if (type === 'PLAY_CARD' && reply.type === 'OK') {
          playedCount += 1
          if (inHand === hand) cards.push(String(fields.cardId))
        }
        return reply
      }
    },
    played: () => playedCount,
  }
}

it('no card and no bid is lost, however often the process is killed', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-tables-'))
  const opening: Opening = { port: 0, tablesFolder: join(folder, 'tables'), matchScale: 0.02 }
  let next = loadServer()
  async function open(): Promise<ChildProcess> {
    const server = await next
    next = loadServer()
    server.send(opening)
    ;[opening.port] = await once(server, 'message')
    return server
  }

  const problems: string[] = []
  let isOver = false
  const witnesses: ReturnType<typeof createWitness>[] = []

  /** Reconnects a player as soon as the server is running again. */
  async function comeBack(player: ScriptedPlayer): Promise<ScriptedPlayer | null> {
    while (!isOver) {
      const page = await ScriptedPlayer.connect(opening.port, player.name).catch(() => null)
      const error = await page?.rebind(player).then(
        () => null,
        (cause) => String(cause),
      )
      if (page && error === null) return page
      // The server was killed before it could reply.
      if (error && !error.includes('closed 1006')) {
        problems.push(`${player.roomId}, seat ${player.seat}: ${error}`)
        return null
      }
      await sleep(20)
    }
    return null
  }

  async function stay(first: ScriptedPlayer): Promise<void> {
    const witness = createWitness(problems)
    witnesses.push(witness)
    for (let player: ScriptedPlayer | null = first; player; player = await comeBack(player)) {
      witness.watch(player)
      player.play()
      const { socket } = player
      if (socket.readyState === socket.OPEN) await once(socket, 'close')
    }
  }

  let server = await open()
  const staying: Promise<void>[] = []
  for (let room = 0; room < ROOMS; room++) {
    const players = await openTable(opening.port, 1 + (room % 4))
    await players[0].ask(players.length === 4 ? 'START_MATCH' : 'START_MATCH_WITH_BOTS', players[0].seatFields)
    for (const player of players) staying.push(stay(player))
  }
  for (let kill = 0; kill < KILLS; kill++) {
    await sleep(100 + Math.random() * 300)
    server.kill('SIGKILL')
    await once(server, 'exit')
    server = await open()
  }
  await sleep(500)
  isOver = true
  server.kill('SIGKILL')
  ;(await next).kill()
  await Promise.all(staying)
  await rm(folder, { recursive: true })
  expect(witnesses.reduce((sum, { played }) => sum + played(), 0)).toBeGreaterThan(ROOMS)
  expect(problems).toEqual([])
})
