import type { SupabaseClient } from '@supabase/supabase-js'
import { renewToken } from './renewToken'

/**
 * Requests the signed-in user from the backend. The token is passed explicitly: without it, the client would block all
 * other requests until the response arrives.
 */
export async function confirmedUser({ auth }: Pick<SupabaseClient, 'auth'>) {
  const stored = await auth.getSession()
  const token = stored.data.session?.access_token
  if (!token) return { user: null, error: stored.error }
  const answer = await auth.getUser(token)
  const isRefused = answer.error?.status === 401 || answer.error?.status === 403
  const renewed = isRefused && (await renewToken(auth, token).catch(() => undefined))
  const { data, error } = renewed ? await auth.getUser(renewed) : answer
  return { user: data.user, error }
}
