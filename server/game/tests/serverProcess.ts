// Runs a game server in its own process, for a test that kills the server. The process loads all modules first and then
// waits for the message that starts the server.
import { once } from 'node:events'
import { createGameServer } from '../gameServer'
import { openTableKeeper } from '../tableKeeper'
import { NO_LIMITS } from './openTable'

export type Opening = { port: number; tablesFolder: string; matchScale: number }

process.send?.('loaded')
const [opening] = await once(process, 'message')
const { port, tablesFolder, matchScale }: Opening = opening
const most = { maxRoomsPerAddress: 1000, maxConnectionsPerAddress: 5000 }
const keeper = await openTableKeeper(tablesFolder)
const server = await createGameServer({ port, keeper, settings: { matchScale, rates: NO_LIMITS, ...most } })
process.send?.(server.port)
