// Everything that `npm start` serves: the page and the local backend at one address, the game server at its port.
import { createServer } from 'node:http'
import { join } from 'node:path'
import { createBackend } from './backend/backend'
import { endWithReason } from './cannotStart'
import { clockOffset } from './clock'
import { createGameServer } from './game/gameServer'
import { answerSocketConfig } from './game/socketConfig'
import { openTableKeeper } from './game/tableKeeper'
import { limitLines } from './limitLines'
import { listenAt } from './listenAt'
import { servePage } from './page'
import { endAtStandstill } from './standstill/endAtStandstill'

const port = Number(process.env.PORT ?? 3040)
const gamePort = Number(process.env.GAME_PORT ?? 5174)
const dataDir = process.env.DATA_DIR ?? '.data'
const isDev = process.argv.includes('--dev')
const clockOffsetMs = clockOffset()

const web = createServer()
// A page pauses less between its requests: one that comes just as its connection closes would be lost.
web.keepAliveTimeout = 65_000
// Time for a photo over a slow line, and none for those who only hold the line.
web.requestTimeout = 120_000
web.headersTimeout = 20_000
// A browser opens half a dozen.
if (process.env.GAME_BEHIND_PROXY !== '1') limitLines(web, 1000)
const backend = await createBackend({
  dataDir,
  fresh: process.argv.includes('--fresh'),
  isEmpty: process.argv.includes('--empty'),
  clockOffsetMs,
}).catch(endWithReason)
const page = await servePage({ dev: isDev, dist: process.env.DIST_DIR ?? 'dist', dataDir, web, clockOffsetMs })

web.on('request', (request, response) => {
  if (request.url?.startsWith('/backend/')) backend.handle(request, response)
  else if (request.url === '/ws-config.json') answerSocketConfig(request, response, game.port)
  else page(request, response)
})
web.on('upgrade', (request, socket, head) => {
  if (request.url?.startsWith('/backend/')) backend.upgrade(request, socket, head)
  // While developing, the page's builder has a socket of its own here.
  else if (!isDev) socket.destroy()
})

const game = await createGameServer({
  port: gamePort,
  backend: backend.forGameServer,
  settings: { clockOffsetMs },
  keeper: await openTableKeeper(join(dataDir, 'tables')).catch(endWithReason),
}).catch(endWithReason)
await listenAt(web, port, 'PORT').catch(endWithReason)
// The watch begins only now: a start may take its time, and one without room on the disk ends by itself.
endAtStandstill(dataDir)
const bound = web.address()
console.log(`Velmora 304 is ready at http://localhost:${typeof bound === 'object' && bound ? bound.port : port}`)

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
