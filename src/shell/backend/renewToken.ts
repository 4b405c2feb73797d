import type { SupabaseClient } from '@supabase/supabase-js'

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
  const { data } = await auth.getSession()
  const current = data.session?.access_token
  // Another tab may already have renewed the session.
  if (current !== rejectedToken) return current
  const { data: renewed, error } = await auth.refreshSession()
  // The backend has refused to renew the session. The client would keep the session until its access token expires, so
  // the session is removed explicitly.
  if (error?.name === 'AuthApiError') await auth.signOut({ scope: 'local' })
  return renewed.session?.access_token
}
