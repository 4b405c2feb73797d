import type { GameServerBackend } from '../backend/backend'

const PATIENCE_MS = 5000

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
    async userOfToken(token) {
      const user = (await ask('/auth/v1/user', token)) as { id?: string } | undefined
      if (!user?.id) return undefined
      const columns = 'select=display_name,avatar_url,avatar_moderation_status'
      const rows = await ask(`/rest/v1/profiles?auth_user_id=eq.${encodeURIComponent(user.id)}&${columns}`, serviceKey)
      const [profile] = Array.isArray(rows) ? rows : []
      return {
        userId: user.id,
        displayName: profile?.display_name ?? 'Player',
        avatarUrl: profile?.avatar_moderation_status === 'approved' ? profile.avatar_url : null,
      }
    },
    async call(name, args) {
      const answer = await ask(`/rest/v1/rpc/${name}`, serviceKey, args)
      if (answer === undefined) throw new Error('The backend refuses the service key')
      return answer
    },
  }
}
