// Runs the game server alone, for deployments with static pages and a hosted backend.
import { join } from 'node:path'
import { closeToOtherUsers, lockFolderOfTables } from './dataFolder'
import { createGameServer } from './game/gameServer'
import { configuredBackend, warnIfNobodyIsPaid } from './game/hostedBackend'
import { openRoomStorage } from './game/roomStorage'
import { loadSettings } from './loadSettings.mjs'
import { exitWithReason } from './startupError'

loadSettings()
const { GAME_PORT, DATA_DIR } = process.env
const dataDir = DATA_DIR || '.data'
const backend = await configuredBackend().catch(exitWithReason)

await lockFolderOfTables(dataDir).catch(exitWithReason)
await closeToOtherUsers(dataDir)

const game = await createGameServer({
  port: Number(GAME_PORT || 5174),
  backend,
  storage: openRoomStorage(join(dataDir, 'tables')),
}).catch(exitWithReason)
console.log(`The game server listens on port ${game.port}`)
warnIfNobodyIsPaid(backend)

for (const signal of ['SIGINT', 'SIGTERM'] as const)
  process.on(signal, () => {
    game.close().then(() => process.exit(0))
  })
