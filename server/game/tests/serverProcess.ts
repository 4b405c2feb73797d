// A game server alone in a process, for a test that kills it. It has loaded by the time that it is told to open.
import { once } from 'node:events'
import { createGameServer } from '../gameServer'
import { openTableKeeper } from '../tableKeeper'
import { NO_LIMITS } from './openTable'

export type Opening = { port: number; tablesFolder: string; clockScale: number }

process.send?.('loaded')
const [{ port, tablesFolder, clockScale }]: [Opening] = JSON.parse(JSON.stringify(await once(process, 'message')))
const most = { maxRoomsPerAddress: 1000, maxConnectionsPerAddress: 5000 }
const keeper = await openTableKeeper(tablesFolder)
const server = await createGameServer({ port, keeper, settings: { clockScale, rates: NO_LIMITS, ...most } })
process.send?.(server.port)
