// The server of `npm start`. One port serves the web application and the local backend, another one the game server.
import { createServer } from 'node:http'
import { join } from 'node:path'
import { createBackend } from './backend/backend'
import { clockOffset } from './clock'
import { deleteData, lockDataFolder } from './dataFolder'
import { createGameServer } from './game/gameServer'
import { configuredBackend, warnIfNobodyIsPaid } from './game/hostedBackend'
import { openRoomStorage } from './game/roomStorage'
import { serveSocketConfig } from './game/socketConfig'
import { limitConnections } from './limitConnections'
import { listenAt } from './listenAt'
import { createSiteHandler } from './page'
import { dataDir, gamePort, port } from './serverSettings'
import { exitWithReason } from './startupError'
import { startWatchdog } from './watchdog/watchdog'

/** True if the application was built for a hosted backend, which then contains the players' accounts. */
const isHosted = Boolean(process.env.VITE_BACKEND_URL) && process.env.VITE_LOCAL_BACKEND !== '1'
const isDev = process.argv.includes('--dev')
const clockOffsetMs = clockOffset()

const web = createServer()
// The timeout for idle connections is longer than the pauses between a page's requests. A request that is sent while
// its connection closes would be lost.
web.keepAliveTimeout = 65_000
// Long enough to upload a photo over a slow connection. Clients that need more time for a request are disconnected.
web.requestTimeout = 120_000
web.headersTimeout = 20_000
// The limit is high, because many players can share an IP address and a browser opens about six connections.
if (process.env.GAME_BEHIND_PROXY !== '1') limitConnections(web, { perIp: 1000, total: 20_000 })
try {
  await lockDataFolder(dataDir)
  if (process.argv.includes('--fresh')) await deleteData(dataDir)
} catch (cause) {
  exitWithReason(cause)
}
const backend = await createBackend({
  dataDir,
  isEmpty: process.argv.includes('--empty'),
  clockOffsetMs,
}).catch(exitWithReason)
const dist = process.env.DIST_DIR ?? 'dist'
const page = await createSiteHandler({ dev: isDev, dist, dataDir, web, clockOffsetMs }).catch(exitWithReason)

web.on('request', (request, response) => {
  if (request.url?.startsWith('/backend/')) backend.handle(request, response)
  else if (request.url === '/ws-config.json') serveSocketConfig(request, response, game.port)
  else page(request, response)
})
web.on('upgrade', (request, socket, head) => {
  if (request.url?.startsWith('/backend/')) backend.upgrade(request, socket, head)
  // All other WebSockets are closed, except in development, where Vite uses one on this server.
  else if (!isDev) socket.destroy()
})

const gameBackend = isHosted ? await configuredBackend().catch(exitWithReason) : backend.forGameServer
const game = await createGameServer({
  port: gamePort,
  backend: gameBackend,
  settings: { clockOffsetMs },
  storage: openRoomStorage(join(dataDir, 'tables')),
}).catch(exitWithReason)
await listenAt(web, port, 'PORT').catch(exitWithReason)
// The watchdog is started last, because the server may block the main thread for a long time while it starts. On a full
// disk, the server exits during the start by itself.
startWatchdog(dataDir)
const address = web.address()
console.log(`Velmora 304 is ready at http://localhost:${typeof address === 'object' && address ? address.port : port}`)
warnIfNobodyIsPaid(gameBackend)

let stopping = false
async function stop() {
  if (stopping) return
  stopping = true
  web.close()
  web.closeAllConnections()
  await game.close()
  await backend.close()
  process.exit(0)
}
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
