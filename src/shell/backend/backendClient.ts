import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { askText } from '../storage/storage'
import { notingFailures } from '../telemetry/failedRequests'
import { type BackendSettings, configFor } from './backendConfig'
import { renewToken } from './renewToken'
import { sessionFetch } from './sessionSigns'

export { isSupabaseConfigured } from './backendConfig'

export function createSupabaseBrowserClient(settings?: BackendSettings): SupabaseClient {
  const { url, anonKey } = configFor(settings)
  // The page at this path passes the sign-in code on to the phone app. The client must not use the code on this page,
  // because each code is valid only once.
  const bridgePage = typeof window !== 'undefined' && window.location.pathname === '/auth/native-callback'
  // If storage is blocked, the session lasts until the page is closed.
  const persistSession = askText('session') !== undefined
  const client: SupabaseClient = createClient(url, anonKey, {
    auth: {
      persistSession,
      autoRefreshToken: true,
      detectSessionInUrl: !bridgePage,
      flowType: 'pkce',
    },
    global: { fetch: notingFailures(sessionFetch((refused) => renewToken(client.auth, refused))) },
  })
  return client
}

let shared: SupabaseClient | undefined

export function getSupabaseBrowserClient(): SupabaseClient {
  shared ??= createSupabaseBrowserClient()
  return shared
}

export function __resetSupabaseBrowserClientForTests() {
  shared = undefined
}
