import { timingSafeEqual } from 'node:crypto'
import { rm } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { type Duplex, Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { claimFolder } from '../claimFolder'
import { steadyClock } from '../clock'
import { senderOf } from '../networkOf'
import { createAuthService } from './auth/authService'
import { openKeys } from './auth/keys'
import { createOutbox } from './auth/outbox'
import { createSessions } from './auth/sessions'
import { createTokens } from './auth/tokens'
import { createFileService } from './files/fileService'
import { createFunctionService } from './functions'
import { createPostbox } from './http/createPostbox'
import { type Answer, Refusal, type Request } from './http/exchange'
import { createFairLine } from './http/fairLine'
import { createMemoryShares } from './http/memoryShares'
import { isOwnHost, ownHosts } from './http/ownHost'
import { LARGEST_FILE, LARGEST_TEXT, readRequest } from './http/readRequest'
import { refusalAnswer } from './http/refusalAnswer'
import { addExamples, type Caller, openDatabase } from './openDatabase'
import { createRealtimeService } from './realtime/realtimeService'
import { createRoomReuse } from './reuseRoom'
import { readCatalogue } from './tables/catalogue'
import { argumentText, procedureCall } from './tables/procedures'
import { createTableService } from './tables/tableService'
import { runTournaments } from './tournaments/runTournaments'

/** What the game server asks of the backend, with the rights of a service. */
export type GameServerBackend = {
  /** The signed-in player behind an access token, or nothing when the token is not valid. */
  userIdOf(token: string): Promise<string | undefined>
  /** Calls a procedure that only services may call. */
  call(name: string, args: Record<string, unknown>): Promise<unknown>
}

export type Backend = {
  handle(request: IncomingMessage, response: ServerResponse): void
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void
  forGameServer: GameServerBackend
  close(): Promise<void>
}

/** Every page of a local build uses this word as its client key. It is no secret: it gives a visitor's rights. */
const PUBLIC_KEY = 'local'
const ROOT = '/backend'
const MEGABYTE = 1024 * 1024
/** Room for a few photos on their way from one household. */
const MEMORY = { perAddress: 32 * MEGABYTE, total: 128 * MEGABYTE }
/** A file is read piece by piece, as its receiver takes it. */
const PIECE_OF_FILE = 64 * 1024

export async function createBackend(options: {
  dataDir: string
  fresh: boolean
  /** Without the players, clubs and cups that fill the screens of a new installation. */
  isEmpty?: boolean
  clockOffsetMs?: number
}): Promise<Backend> {
  const releaseFolder = await claimFolder(options.dataDir)
  if (options.fresh) await rm(options.dataDir, { recursive: true, force: true })
  const { clockOffsetMs = 0 } = options
  const now = () => Date.now() + clockOffsetMs
  /** For limits: who may do something again in a minute must not wait for hours because somebody set the clock. */
  const steadyNow = steadyClock()
  const database = await openDatabase({
    dataDir: join(options.dataDir, 'database'),
    clockOffsetMs,
    photoHosts: ownHosts(),
  })
  await addExamples(database, options.isEmpty).catch((cause: unknown) => {
    console.error('The example players could not be added. The next start tries again.', cause)
  })
  const stopTournaments = await runTournaments(database, now)
  const stopRoomReuse = (await createRoomReuse(database)).start()
  const { tokenSecret, serviceKey } = await openKeys(options.dataDir)
  const tokens = createTokens(tokenSecret, now)
  const sessions = await createSessions(database, tokens, now)
  const outbox = createOutbox(now)
  const catalogue = await readCatalogue(database)

  /** Who speaks with this key or token; nothing when it is not, or no longer, good. */
  function callerOf(token: string): Caller | undefined {
    if (token === '' || token === PUBLIC_KEY) return { role: 'anon' }
    const [given, key] = [Buffer.from(token), Buffer.from(serviceKey)]
    if (given.length === key.length && timingSafeEqual(given, key)) return { role: 'service_role' }
    const claims = tokens.read(token)
    if (!claims?.sub || !sessions.isRunning(claims.session_id)) return undefined
    return { role: 'authenticated', userId: claims.sub, sessionId: claims.session_id }
  }

  const realtime = await createRealtimeService({ database, callerOf, now: steadyNow })
  sessions.onEnd(() =>
    realtime.dropEnded((caller) => caller.role === 'authenticated' && !sessions.isRunning(caller.sessionId)),
  )
  const services: Record<string, (request: Request) => Promise<Answer>> = {
    auth: createAuthService({
      database,
      tokens,
      sessions,
      outbox,
      now: steadyNow,
      confirmsAddresses: process.env.CONFIRM_EMAIL === '1',
    }),
    rest: createTableService(database, catalogue),
    storage: await createFileService(database, join(options.dataDir, 'files'), steadyNow),
    functions: createFunctionService(database),
  }
  /** Passwords are checked in here, and one of the system's four threads for such work must be left to read files. */
  const accountsLine = createFairLine({ atOnce: 3, mostWaiting: 100 })
  const line = createFairLine({ atOnce: 8, mostWaiting: 1000 })

  async function answer(
    message: IncomingMessage,
    networkAddress: string,
    keep: (bytes: number) => void,
  ): Promise<Answer> {
    const { pathname } = new URL(message.url ?? '/', 'http://local')
    const token = message.headers.authorization?.replace(/^Bearer /i, '') ?? String(message.headers.apikey ?? '')
    const caller = callerOf(token)
    if (pathname === `${ROOT}/outbox`) {
      // Sign-in links lie in there, so only the machine itself may look.
      const isPassedOn = message.headers['x-forwarded-for'] !== undefined
      const isHere =
        !isPassedOn &&
        isOwnHost(message.headers.host) &&
        /^(::1|(::ffff:)?127\.\d+\.\d+\.\d+)$/.test(message.socket.remoteAddress ?? '')
      if (!isHere && caller?.role !== 'service_role') throw new Refusal(403, '42501', 'not allowed')
      return outbox.show(message.headers.accept?.includes('text/html') ?? false)
    }
    const [, name = '', path = ''] = new RegExp(`^${ROOT}/(\\w+)/v1(/.*)$`).exec(pathname) ?? []
    const service = Object.hasOwn(services, name) ? services[name] : undefined
    if (!service) throw new Refusal(404, 'not_found', 'The backend does not know this address.')
    // The accounts service must hear those whose token ran out: they want a new one.
    if (!caller && name !== 'auth') throw new Refusal(401, 'PGRST301', 'JWT expired or invalid')
    const largest = name === 'storage' ? LARGEST_FILE : LARGEST_TEXT
    const about = { path, caller: caller ?? ({ role: 'anon' } as const), networkAddress, largest, keep }
    const request = await readRequest(message, about)
    return (name === 'auth' ? accountsLine : line)(networkAddress, () => service(request))
  }

  const isBehindProxy = process.env.GAME_BEHIND_PROXY === '1'
  const post = createPostbox()
  const share = createMemoryShares(MEMORY)
  return {
    handle(message, response) {
      const { socket } = message
      const address = senderOf(message, isBehindProxy)
      let kept = 0
      const keep = (bytes: number) => {
        kept += bytes
        share(socket, address, bytes)
      }
      response.once('close', () => keep(-kept))
      answer(message, address, keep)
        .catch(refusalAnswer)
        .then(({ status, headers, body }) => {
          const all = { 'cache-control': 'no-store', ...headers }
          if (body instanceof Readable) {
            keep(PIECE_OF_FILE)
            pipeline(body, response.writeHead(status, all)).catch(() => response.destroy())
            return
          }
          const length = body === undefined ? 0 : Buffer.byteLength(body)
          const about = body === undefined ? all : { ...all, 'content-length': length }
          keep(length)
          post(() => response.writeHead(status, about).end(body))
        })
    },
    upgrade(request, socket, head) {
      if (request.url?.startsWith(`${ROOT}/realtime/v1/websocket`)) {
        realtime.upgrade(request, socket, head, senderOf(request, isBehindProxy))
      } else socket.destroy()
    },
    forGameServer: {
      async userIdOf(token) {
        const caller = callerOf(token)
        return caller?.role === 'authenticated' ? caller.userId : undefined
      },
      async call(name, args) {
        const sql = procedureCall(catalogue, 'service_role', name, Object.keys(args))
        const [text] = await database.answer({ role: 'service_role' }, sql, Object.values(args).map(argumentText))
        return JSON.parse(text ?? 'null')
      },
    },
    async close() {
      stopTournaments()
      stopRoomReuse()
      realtime.close()
      await database.close()
      await releaseFolder()
    },
  }
}
