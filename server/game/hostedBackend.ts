import * as v from 'valibot'
import type { GameServerBackend } from '../backend/gameServerBackend'

const PATIENCE_MS = 5000
const User = v.optional(v.object({ id: v.string() }))

/** The game server's link to a hosted backend, with the service key that only servers hold. */
export function connectHostedBackend(url: string, serviceKey: string): GameServerBackend {
  async function ask(path: string, token: string, body?: unknown): Promise<unknown> {
    const response = await fetch(`${url.replace(/\/$/, '')}${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      headers: { apikey: serviceKey, authorization: `Bearer ${token}`, 'content-type': 'application/json' },
      body: body === undefined ? undefined : JSON.stringify(body),
      signal: AbortSignal.timeout(PATIENCE_MS),
    })
    if (response.status === 401 || response.status === 403) return undefined
    if (!response.ok) throw new Error(`The backend answered ${response.status}`)
    return response.status === 204 ? null : response.json()
  }

  return {
    userIdOf: async (token) => v.parse(User, await ask('/auth/v1/user', token))?.id,
    async call(name, args) {
      const answer = await ask(`/rest/v1/rpc/${name}`, serviceKey, args)
      if (answer === undefined) throw new Error('The backend refuses the service key')
      return answer
    },
  }
}
