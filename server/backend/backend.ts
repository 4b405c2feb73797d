import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'

/** What the game server asks of the backend, with the rights of a service. */
export type GameServerBackend = {
  /** The signed-in player behind an access token, or nothing when the token is not valid. */
  userOfToken(token: string): Promise<{ userId: string; displayName: string; avatarUrl: string | null } | undefined>
  /** Calls a procedure that only services may call; answers its rows. */
  call(name: string, args: Record<string, unknown>): Promise<unknown>
}

export type Backend = {
  handle(request: IncomingMessage, response: ServerResponse): void
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void
  forGameServer: GameServerBackend
  close(): Promise<void>
}

export async function createBackend(_options: { dataDir: string; fresh: boolean }): Promise<Backend> {
  return {
    handle: (_request, response) => {
      response.writeHead(503, { 'content-type': 'application/json' }).end('{"message":"The backend is not running."}')
    },
    upgrade: (_request, socket) => socket.destroy(),
    forGameServer: { userOfToken: async () => undefined, call: async () => [] },
    close: async () => {},
  }
}
