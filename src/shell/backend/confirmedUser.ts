import type { SupabaseClient } from '@supabase/supabase-js'

/**
 * Asks the backend who is signed in. Asked without its token, the client would let everybody else's questions wait for
 * the answer, and fail when that is slow.
 */
export async function confirmedUser({ auth }: Pick<SupabaseClient, 'auth'>) {
  const { data, error } = await auth.getSession()
  if (!data.session) return { user: null, error }
  const answer = await auth.getUser(data.session.access_token)
  return { user: answer.data.user, error: answer.error }
}
