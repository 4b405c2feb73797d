import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { tryReadText } from '../storage/storage'
import { withFailureRecording } from '../telemetry/failedRequests'
import { type BackendSettings, resolveBackendConfig } from './backendConfig'
import { renewToken } from './renewToken'
import { fetchWithTokenRenewal } from './sessionEvents'

export { isSupabaseConfigured } from './backendConfig'

export function createSupabaseBrowserClient(settings?: BackendSettings): SupabaseClient {
  const { url, anonKey } = resolveBackendConfig(settings)
  // The page at this path passes the sign-in code on to the phone app. The client must not use the code on this page,
  // because each code is valid only once.
  const isSignInBridgePage = typeof window !== 'undefined' && window.location.pathname === '/auth/native-callback'
  // If storage is blocked, the session lasts until the page is closed.
  const persistSession = tryReadText('session') !== undefined
  const client: SupabaseClient = createClient(url, anonKey, {
    auth: {
      persistSession,
      autoRefreshToken: true,
      detectSessionInUrl: !isSignInBridgePage,
      flowType: 'pkce',
    },
    global: {
      fetch: withFailureRecording(fetchWithTokenRenewal((rejectedToken) => renewToken(client.auth, rejectedToken))),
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
