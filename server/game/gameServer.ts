import { randomInt } from 'node:crypto'
import { createServer } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import type { RandomSource } from '../../src/engine/rules/random'
import type { GameServerBackend } from '../backend/gameServerBackend'
import { steadyClock } from '../clock'
import { sayFarewell } from '../farewell'
import { limitLines } from '../limitLines'
import { listenAt } from '../listenAt'
import { createAdmission } from './admission'
import { serveConnection } from './connection/connection'
import { closeHall, createHall, type Hall, noteLost } from './hall/hall'
import { reopenRoom } from './hall/openRoom'
import { noteAwake } from './hall/runRoom'
import { createRecords, type Records } from './records/records'
import { isRunning, type Link } from './room'
import { type GameSettings, gameSettings } from './settings'
import { NO_KEEPER, type TableKeeper } from './tableKeeper'
import { createWarnOnce } from './warnOnce'

export type GameServer = { port: number; close(): Promise<void> }

type Options = {
  port: number
  backend?: GameServerBackend
  settings?: Partial<GameSettings>
  /** Tests pass a random source of their own to know the cards. */
  random?: RandomSource
  /** Saves the tables. Without storage, all tables end with the process. */
  keeper?: TableKeeper
}

const LARGEST_FRAME = 64 * 1024
/**
 * The number of connections per IP address that may be open in addition to the WebSockets, because they are still being
 * opened or rejected.
 */
const SPARE_LINES = 100
const PING_ROUND_MS = 5000
/**
 * Pings are more frequent during a match, so that a dead connection is detected before its player has missed two turns.
 */
const PINGS = { match: { everyMs: 5000, patienceMs: 15_000 }, otherwise: { everyMs: 15_000, patienceMs: 30_000 } }
const GOING_AWAY = 1001

/** The random source is cryptographically secure, so that nobody can predict the cards from earlier deals. */
const RANDOM_STEPS = 2 ** 47
const secureRandom: RandomSource = () => randomInt(RANDOM_STEPS) / RANDOM_STEPS

/** Starts the game server, which runs all online matches and sends each page only what its seat may see. */
export async function createGameServer(options: Options): Promise<GameServer> {
  const { port, backend, random = secureRandom, keeper = NO_KEEPER } = options
  const settings = gameSettings(options.settings)
  const records = createRecords(backend)
  const house = {
    settings,
    now: steadyClock(settings.clockOffsetMs),
    random,
    keep: keeper.keep,
    warnOnce: createWarnOnce(),
  }
  const hall = createHall(house, records)
  const heartbeat = setInterval(() => {
    noteAwake(hall)
    keeper.lookAfter(hall.rooms.values())
  }, 1000).unref()
  const admission = createAdmission(settings, house.warnOnce)
  const web = createServer(admission.answerPlain)
  if (!settings.isBehindProxy) limitLines(web, settings.maxConnectionsPerAddress + SPARE_LINES)
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LARGEST_FRAME })

  web.on('upgrade', (request, socket, head) => {
    socket.on('error', () => {})
    const { address, refusal } = admission.judge(request)
    if (refusal) {
      // A client that never closes its side would keep the connection open.
      socket.once('finish', () => socket.destroy())
      socket.end(`HTTP/1.1 ${refusal}\r\nConnection: close\r\nContent-Length: 0\r\n\r\n`)
      return
    }
    admission.enter(address)
    socket.once('close', () => admission.leave(address))
    sockets.handleUpgrade(request, socket, head, (opened) => {
      keepPinging(opened, serveConnection(opened, socket, address, hall))
    })
  })

  await bringBackTables(keeper, records, hall)
  await listenAt(web, port, 'GAME_PORT')
  const bound = web.address()

  return {
    port: typeof bound === 'object' && bound ? bound.port : port,
    async close() {
      clearInterval(heartbeat)
      closeHall(hall)
      keeper.stop(house.now())
      const closed = new Promise((resolve) => web.close(resolve))
      // Connections that have not become WebSockets yet would otherwise delay the shutdown.
      web.closeAllConnections()
      // The backend is notified before the pages are disconnected, because pages then request the cost of leaving at
      // once.
      const kept = keeper.codes()
      const told = records.close({ kept, lost: [...hall.rooms.keys()].filter((code) => !kept.includes(code)) })
      for (const socket of sockets.clients) sayFarewell(socket, GOING_AWAY)
      await Promise.all([closed, told])
      await keeper.release()
    },
  }
}

/**
 * Restores the saved tables. Tables that cannot be read are reported to the backend as ended, which refunds the coins
 * that leaving them has cost.
 */
async function bringBackTables(keeper: TableKeeper, records: Records, hall: Hall): Promise<void> {
  const found = keeper.find()
  const kept = found.filter(({ record }) => record).map(({ code }) => code)
  const lost = found.filter(({ record }) => !record).map(({ code }) => code)
  const lastWordMs = Math.max(...found.map(({ record }) => record?.atMs ?? 0))
  const silentMs = kept.length > 0 ? () => hall.house.now() - lastWordMs : undefined
  const over = new Set(await records.endLostRooms({ kept, lost }, silentMs))
  const failed: string[] = []
  for (const { code, record } of found) {
    try {
      if (record && !(over.has(code) && record.kept.room.overAtMs === null)) {
        reopenRoom(hall, record)
        continue
      }
    } catch (cause) {
      console.error(`game server: room ${code} cannot go on`, cause)
      failed.push(code)
    }
    noteLost(hall, code)
    keeper.erase(code)
  }
  if (failed.length > 0) await records.endLostRooms({ kept: [], lost: failed })
}

/**
 * Sends pings, which browsers answer automatically. The pages' own heartbeats are too slow while a page is hidden.
 * Every connection has its own timer, because pings to all of them at once would block the tables.
 */
function keepPinging(socket: WebSocket, link: Link): void {
  let rounds = 0
  /** The time in milliseconds since the oldest ping without a pong. */
  let silence: number | null = null
  const pinging = setInterval(() => {
    const pace = link.held && isRunning(link.held.room) ? PINGS.match : PINGS.otherwise
    rounds += 1
    if (silence !== null) silence += PING_ROUND_MS
    if (silence !== null && silence >= pace.patienceMs) {
      sayFarewell(socket, GOING_AWAY)
    } else if (rounds * PING_ROUND_MS >= pace.everyMs) {
      rounds = 0
      silence ??= 0
      socket.ping()
    }
  }, PING_ROUND_MS)
  socket.on('pong', () => {
    silence = null
  })
  socket.once('close', () => clearInterval(pinging))
}
