// The first step of `npm start`: builds the pages, unless something prevents the game from starting.
import { mkdir } from 'node:fs/promises'
import { createServer } from 'node:net'
import { lockDataFolder } from '../server/dataFolder'
import { listenAt } from '../server/listenAt'
import { dataDir, gamePort, port } from '../server/serverSettings'
import { ensureUsable, exitWithReason } from '../server/startupError'

// The folder and the ports stay reserved until this process ends. Otherwise, a second `npm start` could write into the
// same build at the same time.
const reservePort = (number: number, setting: string) =>
  listenAt(createServer((socket) => socket.destroy()).unref(), number, setting)

const dist = process.env.DIST_DIR ?? 'dist'

try {
  await lockDataFolder(dataDir)
  await reservePort(port, 'PORT')
  await reservePort(gamePort, 'GAME_PORT')
  await mkdir(dist, { recursive: true })
  ensureUsable(dist)
} catch (cause) {
  exitWithReason(cause)
}
console.log('Building the game…')
// Loaded only now, because it takes a moment.
const { build } = await import('vite')
await build({ logLevel: 'warn', configLoader: 'native' }).catch(exitWithReason)
