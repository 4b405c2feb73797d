import type { GameServerBackend } from '../backend/backend'

export type GameServer = { port: number; close(): Promise<void> }

export async function createGameServer(options: { port: number; backend?: GameServerBackend }): Promise<GameServer> {
  return { port: options.port, close: async () => {} }
}
