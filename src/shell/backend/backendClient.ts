import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { tryReadText } from '../storage/storage'
import { withFailureRecording } from '../telemetry/failedRequests'
import { type BackendSettings, resolveBackendConfig } from './backendConfig'
import { renewToken } from './renewToken'
import { fetchWithTokenRenewal } from './sessionEvents'

export { isSupabaseConfigured } from './backendConfig'

const SIGN_OUT_TIMEOUT_MS = 7000

/**
 * Cancels a sign-out that takes too long. Otherwise the client would delete the session when the response arrives, which
 * may be another player's session by then.
 */
function withSignOutTimeout(send: typeof fetch): typeof fetch {
  return async (input, init) => {
    if (!String(input).includes('/auth/v1/logout')) return send(input, init)
    const timeout = new AbortController()
    const timer = setTimeout(() => timeout.abort(), SIGN_OUT_TIMEOUT_MS)
    return send(input, { ...init, signal: timeout.signal }).finally(() => clearTimeout(timer))
  }
}

export function createSupabaseBrowserClient(settings?: BackendSettings): SupabaseClient {
  const { url, anonKey } = resolveBackendConfig(settings)
  // If storage is blocked, the session lasts until the page is closed.
  const persistSession = tryReadText('session') !== undefined
  const client: SupabaseClient = createClient(url, anonKey, {
    auth: {
      persistSession,
      autoRefreshToken: true,
      // `completeRedirectSignIn` signs in with the code in the URL.
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
    global: {
      fetch: withSignOutTimeout(
        withFailureRecording(fetchWithTokenRenewal((rejectedToken) => renewToken(client.auth, rejectedToken))),
      ),
    },
  })
  return client
}

let sharedClient: SupabaseClient | undefined

export function getSupabaseBrowserClient(): SupabaseClient {
  sharedClient ??= createSupabaseBrowserClient()
  return sharedClient
}

export function __resetSupabaseBrowserClientForTests() {
  sharedClient = undefined
}
