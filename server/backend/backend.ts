/*
 * Assembles the backend of the game from its database, files, sessions and services, and returns
 * the entry points for HTTP requests, socket upgrades and the game server. The steps of the start
 * depend on each other: the folder is closed to others first, then the database opens, and what
 * needs the database follows. One `callerOf` identifies callers for HTTP, realtime and the game
 * server alike. Two clocks run side by side, one for expiry times and one for measuring waits.
 * Closing stops the background work before the database.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import type { Duplex } from 'node:stream'
import { monotonicClock } from '../clock'
import { closeToOtherUsers } from '../dataFolder'
import { senderIp } from '../networkOf'
import { createAuthService } from './auth/authService'
import { createCallerOf } from './auth/callers'
import { openKeys } from './auth/keys'
import { createOutbox } from './auth/outbox'
import { createSessions } from './auth/sessions'
import { createTokens } from './auth/tokens'
import { createFileService } from './files/fileService'
import { openFiles } from './files/files'
import { createFunctionService, startPhotoReviews } from './functions'
import { createGameServerBackend, type GameServerBackend } from './gameServerBackend'
import { BACKEND_PATH, createRequestHandler, type Services } from './http/handleRequest'
import { ownHosts } from './http/ownHost'
import { createResponder } from './http/sendResponse'
import { addExampleData, openDatabase } from './openDatabase'
import { createRealtimeService } from './realtime/realtimeService'
import type { RealtimeSettings } from './realtime/realtimeSettings'
import { createSpaceReclaimer } from './reclaimSpace'
import { readCatalogue } from './tables/catalogue'
import { createTableService } from './tables/tableService'
import { runTournaments } from './tournaments/runTournaments'

type Backend = {
  handle(request: IncomingMessage, response: ServerResponse): void
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void
  forGameServer: GameServerBackend
  close(): Promise<void>
}

export async function createBackend(options: {
  /** The caller has locked this folder. */
  dataDir: string
  /** Starts without example players, clubs, matches and tournament entries. */
  isEmpty?: boolean
  /**
   * Shifts the backend's clock against the system time. With 3600000, a token that expires in half
   * an hour already counts as expired. The database gets the same offset, so that both agree on
   * the time.
   */
  clockOffsetMs?: number
  realtimeSettings?: Partial<RealtimeSettings>
}): Promise<Backend> {
  await closeToOtherUsers(options.dataDir)
  const { clockOffsetMs = 0 } = options
  const now = () => Date.now() + clockOffsetMs
  /** Rate limits use a monotonic clock, so that changing the system time does not prolong a wait. */
  const monotonicNow = monotonicClock()
  const database = await openDatabase({
    dataDir: join(options.dataDir, 'database'),
    clockOffsetMs,
    photoHosts: ownHosts(),
  })
  // A failure here is logged and the start goes on, because the server can work without example
  // players.
  await addExampleData(database, options.isEmpty).catch((cause: unknown) => {
    console.error('The example players could not be added. The next start tries again.', cause)
  })
  const files = await openFiles(database, join(options.dataDir, 'files'), monotonicNow)
  const reviewPhotos = await startPhotoReviews(files)
  const stopTournaments = await runTournaments(database)
  // `start` returns the function that stops the reclaimer, which `close` calls later.
  const stopSpaceReclaimer = (await createSpaceReclaimer(database)).start()
  const { tokenSecret, serviceKey } = await openKeys(options.dataDir)
  const tokens = createTokens(tokenSecret, now)
  const sessions = await createSessions(database, tokens, now)
  const outbox = createOutbox(now)
  const catalogue = await readCatalogue(database)

  const callerOf = createCallerOf(tokens, sessions, serviceKey)
  const realtime = await createRealtimeService({
    database,
    callerOf,
    // `exp` is in seconds and the clock in milliseconds. An `exp` of 1000 at a clock of 990000
    // leaves 10000 ms. The result is undefined for a token that is invalid, has already expired or
    // has no expiry, since `read` gives no claims or no `exp` then.
    msUntilExpiry(token) {
      const expiresAt = tokens.read(token)?.exp
      return expiresAt === undefined ? undefined : expiresAt * 1000 - now()
    },
    now: monotonicNow,
    settings: options.realtimeSettings,
  })
  // Ending a session does not touch its open sockets by itself, so they are closed here. The role
  // is checked first, because callers with another role would otherwise be judged by a session
  // they may not have.
  sessions.onEnd(() =>
    realtime.closeEndedSessions((caller) => caller.role === 'authenticated' && !sessions.isRunning(caller.sessionId)),
  )
  const services: Services = {
    auth: createAuthService({
      database,
      tokens,
      sessions,
      outbox,
      now: monotonicNow,
      confirmsEmails: process.env.CONFIRM_EMAIL === '1',
    }),
    rest: createTableService(database, catalogue),
    storage: createFileService(files),
    functions: createFunctionService(database, reviewPhotos),
  }
  // Just the exact value `1` turns this on. It decides how the sender's address is found, and the
  // sign-in limits count attempts by that address.
  const isBehindProxy = process.env.GAME_BEHIND_PROXY === '1'
  const ipOf = (message: IncomingMessage) => senderIp(message, isBehindProxy)
  return {
    handle: createResponder(createRequestHandler(services, outbox, callerOf), ipOf),
    // An upgrade to another path, or a request without a URL, has its socket destroyed, since no
    // HTTP response is written for it here.
    upgrade(request, socket, head) {
      if (request.url?.startsWith(`${BACKEND_PATH}/realtime/v1/websocket`)) {
        realtime.upgrade(request, socket, head, ipOf(request))
      } else socket.destroy()
    },
    forGameServer: createGameServerBackend(database, catalogue, callerOf),
    // The order matters: the tournaments, the reclaimer and the realtime service work with the
    // database, so they stop before it closes.
    async close() {
      stopTournaments()
      stopSpaceReclaimer()
      realtime.close()
      await database.close()
    },
  }
}
