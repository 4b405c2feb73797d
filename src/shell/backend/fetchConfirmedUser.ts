import type { SupabaseClient } from '@supabase/supabase-js'
import { renewToken } from './renewToken'

/**
 * Requests the signed-in user from the backend. The token is passed explicitly: without it, the client would block all
 * other requests until the response arrives.
 */
export async function fetchConfirmedUser({ auth }: Pick<SupabaseClient, 'auth'>) {
  const stored = await auth.getSession()
  const token = stored.data.session?.access_token
  if (!token) return { user: null, error: stored.error }
  const result = await auth.getUser(token)
  const isRejected = result.error?.status === 401 || result.error?.status === 403
  const renewedToken = isRejected && (await renewToken(auth, token).catch(() => undefined))
  const { data, error } = renewedToken ? await auth.getUser(renewedToken) : result
  return { user: data.user, error }
}
