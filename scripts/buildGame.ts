// The first step of `npm start`: builds the pages, unless something prevents the game from starting.
import { createServer } from 'node:net'
import { lockDataFolder } from '../server/dataFolder'
import { listenAt } from '../server/listenAt'
import { dataDir, gamePort, port } from '../server/serverSettings'
import { exitWithReason } from '../server/startupError'
import { buildPages } from './buildPages'

// The folder and the ports stay reserved until this process ends. Otherwise, a second `npm start` could write into the
// same build at the same time.
const reservePort = (number: number, setting: string) =>
  listenAt(createServer((socket) => socket.destroy()).unref(), number, setting)

try {
  await lockDataFolder(dataDir)
  await reservePort(port, 'PORT')
  await reservePort(gamePort, 'GAME_PORT')
} catch (cause) {
  exitWithReason(cause)
}
console.log('Building the game…')
await buildPages(process.env.DIST_DIR ?? 'dist', { logLevel: 'warn' })
