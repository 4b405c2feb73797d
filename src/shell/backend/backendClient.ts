import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { askText } from '../storage/storage'
import { notingFailures } from '../telemetry/failedRequests'
import { type BackendSettings, configFor } from './backendConfig'
import { renewToken } from './renewToken'
import { sessionFetch } from './sessionSigns'

export { isSupabaseConfigured } from './backendConfig'

export function createSupabaseBrowserClient(settings?: BackendSettings): SupabaseClient {
  const { url, anonKey } = configFor(settings)
  // The return page of the phone app's sign-in hands its code on; taking it over here would spend it.
  const bridgePage = typeof window !== 'undefined' && window.location.pathname === '/auth/native-callback'
  // Where storage is refused, so are the locks by which tabs share a session: it then lives as long as the page.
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
