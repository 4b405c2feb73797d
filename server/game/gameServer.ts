import { randomInt } from 'node:crypto'
import { createServer } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import type { RandomSource } from '../../src/engine/rules/random'
import type { GameServerBackend } from '../backend/gameServerBackend'
import { monotonicClock } from '../clock'
import { closeWithDeadline } from '../closeWithDeadline'
import { limitConnections } from '../limitConnections'
import { listenAt } from '../listenAt'
import { createAdmission } from './admission'
import { serveConnection } from './connection/connection'
import { isTurnServer } from './connection/iceServers'
import { createRecords, type Records } from './records/records'
import { type ClientConnection, isRunning } from './room'
import { NO_STORAGE, type RoomStorage } from './roomStorage'
import { reopenRoom } from './rooms/openRoom'
import { closeRoomRegistry, createRoomRegistry, markRoomLost, type RoomRegistry } from './rooms/roomRegistry'
import { extendDisconnectDeadlines } from './rooms/runRoom'
import { type GameSettings, gameSettings } from './settings'
import { createWarnOnce } from './warnOnce'

export type GameServer = { port: number; close(): Promise<void> }

type Options = {
  port: number
  backend?: GameServerBackend
  settings?: Partial<GameSettings>
  /** Tests pass a random source of their own to know the cards. */
  random?: RandomSource
  /** Saves the tables. Without storage, all tables end with the process. */
  storage?: RoomStorage
}

const MAX_FRAME_BYTES = 64 * 1024
/** Additional connections per IP address, for those that have not become WebSockets yet or are being rejected. */
const SPARE_CONNECTIONS = 100
const PING_CHECK_INTERVAL_MS = 5000
/**
 * Pings are more frequent during a match, so that a dead connection is detected before its player has missed two turns.
 * They are also more frequent during the vote on a rematch, because the other players wait for the host.
 */
const PING_SETTINGS = {
  match: { everyMs: 5000, timeoutMs: 15_000 },
  otherwise: { everyMs: 15_000, timeoutMs: 30_000 },
}
const GOING_AWAY_CODE = 1001

/** The random source is cryptographically secure, so that nobody can predict the cards from earlier deals. */
const RANDOM_STEPS = 2 ** 47
const secureRandom: RandomSource = () => randomInt(RANDOM_STEPS) / RANDOM_STEPS

/** Starts the game server, which runs all online matches and sends each player only what that player may see. */
export async function createGameServer(options: Options): Promise<GameServer> {
  const { port, backend, random = secureRandom, storage = NO_STORAGE } = options
  const settings = gameSettings(options.settings)
  const records = createRecords(backend)
  const context = {
    settings,
    now: monotonicClock(settings.clockOffsetMs),
    random,
    saveRoom: storage.saveRoom,
    warnOnce: createWarnOnce(),
  }
  if (!settings.turnSecret && settings.iceServers.some(isTurnServer))
    context.warnOnce('turn', 'the TURN servers of GAME_ICE_SERVERS are not used, because GAME_TURN_SECRET is not set.')
  const registry = createRoomRegistry(context, records)
  const heartbeat = setInterval(() => {
    extendDisconnectDeadlines(registry)
    storage.checkDisk(registry.rooms.values())
  }, 1000).unref()
  const admission = createAdmission(settings, context.warnOnce)
  const web = createServer(admission.handleHttpRequest)
  if (!settings.isBehindProxy)
    limitConnections(web, {
      perIp: settings.maxConnectionsPerIp + SPARE_CONNECTIONS,
      total: settings.maxConnections * 2,
    })
  const sockets = new WebSocketServer({ noServer: true, maxPayload: MAX_FRAME_BYTES })

  web.on('upgrade', (request, socket, head) => {
    socket.on('error', () => {})
    const { ip, error } = admission.checkRequest(request)
    if (error) {
      // A client that never closes its side would keep the connection open.
      socket.once('finish', () => socket.destroy())
      socket.end(`HTTP/1.1 ${error}\r\nConnection: close\r\nContent-Length: 0\r\n\r\n`)
      return
    }
    admission.enter(ip, socket)
    sockets.handleUpgrade(request, socket, head, (webSocket) => {
      keepPinging(webSocket, serveConnection(webSocket, socket, ip, registry))
    })
  })

  await restoreTables(storage, records, registry)
  await listenAt(web, port, 'GAME_PORT')
  const address = web.address()

  return {
    port: typeof address === 'object' && address ? address.port : port,
    async close() {
      clearInterval(heartbeat)
      closeRoomRegistry(registry)
      storage.stop(context.now())
      const serverClosed = new Promise((resolve) => web.close(resolve))
      // Connections that have not become WebSockets yet would otherwise delay the shutdown.
      web.closeAllConnections()
      // Reports to the backend which rooms the next process will restore. This has to happen before the players are
      // disconnected, because their pages then immediately request the cost of leaving.
      const saved = storage.codes()
      const roomsReported = records.close({
        saved,
        lost: [...registry.rooms.keys()].filter((code) => !saved.includes(code)),
      })
      for (const socket of sockets.clients) closeWithDeadline(socket, GOING_AWAY_CODE)
      await Promise.all([serverClosed, roomsReported])
    },
  }
}

/**
 * Restores the saved tables. Tables that cannot be read are reported to the backend as ended, which refunds the coins
 * that leaving them has cost.
 */
async function restoreTables(storage: RoomStorage, records: Records, registry: RoomRegistry): Promise<void> {
  const savedTables = storage.loadRooms()
  const saved = savedTables.filter(({ record }) => record).map(({ code }) => code)
  const lostCodes = savedTables.filter(({ record }) => !record).map(({ code }) => code)
  const lastActivityMs = Math.max(...savedTables.map(({ record }) => record?.atMs ?? 0))
  const silentMs = saved.length > 0 ? () => registry.context.now() - lastActivityMs : undefined
  const endedCodes = new Set(await records.endLostRooms({ saved, lost: lostCodes }, silentMs))
  const failedCodes: string[] = []
  for (const { code, record } of savedTables) {
    try {
      if (record && !(endedCodes.has(code) && record.saved.room.overAtMs === null)) {
        reopenRoom(registry, record)
        continue
      }
    } catch (cause) {
      console.error(`game server: room ${code} cannot go on`, cause)
      failedCodes.push(code)
    }
    markRoomLost(registry, code)
    storage.erase(code)
  }
  if (failedCodes.length > 0) await records.endLostRooms({ saved: [], lost: failedCodes })
}

/**
 * Sends pings, which browsers answer automatically. The heartbeat messages of the game are too slow in a hidden browser
 * tab. Every connection has its own timer, because pings to all of them at once would block the tables.
 */
function keepPinging(socket: WebSocket, connection: ClientConnection): void {
  let checksSincePing = 0
  /** The time in milliseconds since the oldest ping without a pong. */
  let silenceMs: number | null = null
  const pinging = setInterval(() => {
    const room = connection.seated?.room
    const areOthersWaiting = room && (isRunning(room) || room.firstVoteAtMs !== null)
    const pingSettings = areOthersWaiting ? PING_SETTINGS.match : PING_SETTINGS.otherwise
    checksSincePing += 1
    if (silenceMs !== null) silenceMs += PING_CHECK_INTERVAL_MS
    if (silenceMs !== null && silenceMs >= pingSettings.timeoutMs) {
      closeWithDeadline(socket, GOING_AWAY_CODE)
    } else if (checksSincePing * PING_CHECK_INTERVAL_MS >= pingSettings.everyMs) {
      checksSincePing = 0
      silenceMs ??= 0
      socket.ping()
    }
  }, PING_CHECK_INTERVAL_MS)
  socket.on('pong', () => {
    silenceMs = null
  })
  socket.once('close', () => clearInterval(pinging))
}
