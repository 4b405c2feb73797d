import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { tryReadText } from '../storage/storage'
import { withFailureRecording } from '../telemetry/failedRequests'
import { type BackendSettings, resolveBackendConfig } from './backendConfig'
import { CLIENT_HEARTBEAT_MS } from './keepConnected'
import { renewToken } from './renewToken'
import { fetchWithTokenRenewal } from './sessionEvents'

export { isSupabaseConfigured } from './backendConfig'

/**
 * Timeouts of requests for which the client has none. Without them, a late response to a sign-out would delete the
 * session of the next player, and all other requests would wait for a new token until the phone gives up a lost
 * connection, which takes up to 15 minutes. Players with a sign-in link would wait as long before they can try again.
 */
const TIMEOUTS_MS = {
  '/auth/v1/logout': 7000,
  '/auth/v1/user': 15_000,
  'grant_type=pkce': 15_000,
  'grant_type=refresh_token': 15_000,
}

function withTimeouts(send: typeof fetch): typeof fetch {
  return async (input, init) => {
    const timeoutMs = Object.entries(TIMEOUTS_MS).find(([part]) => String(input).includes(part))?.[1]
    if (timeoutMs === undefined) return send(input, init)
    const timeout = new AbortController()
    const timer = setTimeout(() => timeout.abort(), timeoutMs)
    return send(input, { ...init, signal: timeout.signal }).finally(() => clearTimeout(timer))
  }
}

/**
 * The client stores the session again after each change of the account, and deletes it if the backend says that it has
 * ended. If the player has signed out in the meantime, a late response would sign the player in again, or replace or end
 * the session of the next player. Such a response therefore counts as lost or as refused.
 */
function withSessionCheck(readToken: () => Promise<string | undefined>, send: typeof fetch): typeof fetch {
  return async (input, init) => {
    const response = await send(input, init)
    const isChange = init?.method === 'PUT'
    if (!String(input).includes('/auth/v1/user') || response.ok !== isChange) return response
    // The session is compared after the whole response has arrived, because the client waits for its text as well.
    const text = await response.text()
    const sentToken = new Headers(init?.headers).get('authorization')?.replace(/^Bearer /i, '')
    if ((await readToken()) === sentToken) return new Response(text, response)
    if (isChange) throw new TypeError('Failed to fetch')
    return new Response(JSON.stringify({ message: 'The session has ended.' }), { status: 401 })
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
      // `openSignInLink` signs in with the code in the URL.
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
    realtime: { heartbeatIntervalMs: CLIENT_HEARTBEAT_MS },
    global: {
      fetch: withSessionCheck(
        async () => (await client.auth.getSession()).data.session?.access_token,
        withTimeouts(
          withFailureRecording(fetchWithTokenRenewal((rejectedToken) => renewToken(client.auth, rejectedToken))),
        ),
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
