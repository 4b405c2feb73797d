import type { SupabaseClient } from '@supabase/supabase-js'

let renewal: Promise<string | undefined> | undefined

/**
 * Returns a new access token after a server has rejected the current one, or undefined if the session has ended.
 * Simultaneous calls share one request.
 */
export function renewToken(auth: SupabaseClient['auth'], refused: string): Promise<string | undefined> {
  renewal ??= renew(auth, refused).finally(() => {
    renewal = undefined
  })
  return renewal
}

async function renew(auth: SupabaseClient['auth'], refused: string): Promise<string | undefined> {
  const { data } = await auth.getSession()
  const current = data.session?.access_token
  // Another tab may already have renewed the session.
  if (current !== refused) return current
  const renewed = await auth.refreshSession()
  return renewed.data.session?.access_token
}
