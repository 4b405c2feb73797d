import type { SupabaseClient } from '@supabase/supabase-js'
import { endLocalSession } from './clientStorage'

/** Returns the id of the player to whom an access token belongs. */
function playerOf(token: string): unknown {
  try {
    const content = token.split('.')[1]?.replaceAll('-', '+').replaceAll('_', '/') ?? ''
    return JSON.parse(atob(content)).sub
  } catch {
    return undefined
  }
}

let renewal: Promise<string | undefined> | undefined

/** Returns the access token of the current session. */
export const readToken = async (auth: SupabaseClient['auth']): Promise<string | undefined> =>
  (await auth.getSession()).data.session?.access_token

/**
 * Returns a new access token after a server has rejected the current one, or undefined if the session has ended.
 * Simultaneous calls share one request.
 */
export async function renewToken(auth: SupabaseClient['auth'], rejectedToken: string): Promise<string | undefined> {
  renewal ??= renew(auth, rejectedToken).finally(() => {
    renewal = undefined
  })
  const token = await renewal
  // If somebody else has signed in, the caller must not repeat its request with that player's token.
  return token && playerOf(token) === playerOf(rejectedToken) ? token : undefined
}

async function renew(auth: SupabaseClient['auth'], rejectedToken: string): Promise<string | undefined> {
  const current = await readToken(auth)
  // Another tab may already have renewed the session.
  if (current !== rejectedToken) return current
  const { data: renewed, error } = await auth.refreshSession()
  // The client keeps a session even if the backend refuses to renew it. The player is therefore signed out here, unless
  // somebody else has signed in meanwhile.
  const isRefused = error?.name === 'AuthApiError'
  if (isRefused && (await readToken(auth)) === rejectedToken) await endLocalSession(auth)
  return renewed.session?.access_token
}
