import type { SupabaseClient } from '@supabase/supabase-js'

let renewal: Promise<string | undefined> | undefined

/**
 * The access token that takes the place of one that a server has refused; none when the session is over. Calls that are
 * refused together share one renewal.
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
  // Another tab may have renewed the session meanwhile.
  if (current !== refused) return current
  const renewed = await auth.refreshSession()
  return renewed.data.session?.access_token
}
