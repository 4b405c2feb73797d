import type { CallerOf } from './auth/callers'
import type { Database } from './openDatabase'
import type { Catalogue } from './tables/catalogue'
import { argumentText, procedureCall } from './tables/procedures'

/** The backend for the game server, with the rights of a service. */
export type GameServerBackend = {
  /**
   * Returns the user id for an access token, or `undefined` if the token was invalid when the player sent it, by default
   * now.
   */
  userIdOf(token: string, sentAtMs?: number): Promise<string | undefined>
  /** Calls a procedure that only services may call. */
  call(name: string, args: Record<string, unknown>): Promise<unknown>
}

export function createGameServerBackend(
  database: Database,
  catalogue: Catalogue,
  callerOf: CallerOf,
): GameServerBackend {
  return {
    async userIdOf(token) {
      const caller = callerOf(token)
      return caller?.role === 'authenticated' ? caller.userId : undefined
    },
    async call(name, args) {
      const sql = procedureCall(catalogue, 'service_role', name, Object.keys(args))
      const [text] = await database.queryFirstRow({ role: 'service_role' }, sql, Object.values(args).map(argumentText))
      return JSON.parse(text ?? 'null')
    },
  }
}
