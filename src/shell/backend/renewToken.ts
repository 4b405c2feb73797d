import type { SupabaseClient } from '@supabase/supabase-js'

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

/**
 * Returns a new access token after a server has rejected the current one, or undefined if the session has ended.
 * Simultaneous calls share one request.
 */
export function renewToken(auth: SupabaseClient['auth'], rejectedToken: string): Promise<string | undefined> {
  renewal ??= renew(auth, rejectedToken).finally(() => {
    renewal = undefined
  })
  return renewal
}

async function renew(auth: SupabaseClient['auth'], rejectedToken: string): Promise<string | undefined> {
  const readToken = async () => (await auth.getSession()).data.session?.access_token
  const current = await readToken()
  // Another tab may already have renewed the session. If somebody else has signed in, the request must not be repeated
  // in that player's name.
  if (current !== rejectedToken) return current && playerOf(current) === playerOf(rejectedToken) ? current : undefined
  const { data: renewed, error } = await auth.refreshSession()
  // The backend has refused to renew the session. The client would keep the session until its access token expires, so
  // the session is removed explicitly, unless it is already that of the next player.
  if (error?.name === 'AuthApiError' && (await readToken()) === rejectedToken) await auth.signOut({ scope: 'local' })
  return renewed.session?.access_token
}
