// Runs a game server in its own process, for a test that kills the server. The process loads all modules first and then
// waits for the message that starts the server.
import { once } from 'node:events'
import { createGameServer } from '../gameServer'
import { openRoomStorage } from '../roomStorage'
import { NO_LIMITS } from './openTable'

export type Opening = { port: number; tablesFolder: string; matchScale: number }

process.send?.('loaded')
const [opening] = await once(process, 'message')
const { port, tablesFolder, matchScale }: Opening = opening
const UNLIMITED_PER_IP = { maxRoomsPerIp: 1000, maxConnectionsPerIp: 5000 }
const storage = openRoomStorage(tablesFolder)
const server = await createGameServer({
  port,
  storage,
  settings: { matchScale, rates: NO_LIMITS, ...UNLIMITED_PER_IP },
})
process.send?.(server.port)
