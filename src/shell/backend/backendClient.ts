import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { tryReadText } from '../storage/storage'
import { withFailureRecording } from '../telemetry/failedRequests'
import { type BackendSettings, resolveBackendConfig } from './backendConfig'
import { CLIENT_HEARTBEAT_MS } from './keepConnected'
import { readToken, renewToken } from './renewToken'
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
 * Protects the session from late responses. The client stores the session again when a change of the account succeeds,
 * and deletes it when a request for the account is refused. If the player has signed out since the request, that would
 * sign the player in again, or end the session of the next player.
 */
function withSessionCheck(readCurrentToken: () => Promise<string | undefined>, send: typeof fetch): typeof fetch {
  return async (input, init) => {
    const response = await send(input, init)
    const isChange = init?.method === 'PUT'
    const affectsSession = String(input).includes('/auth/v1/user') && (isChange ? response.ok : !response.ok)
    if (!affectsSession) return response
    // The player may also sign out while the text is still arriving, so the text is read first.
    const text = await response.text()
    const sentToken = new Headers(init?.headers).get('authorization')?.replace(/^Bearer /i, '')
    if ((await readCurrentToken()) === sentToken) return new Response(text, response)
    // The client handles a change as if the connection had been lost, and a refusal without ending the session.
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
      // `runPendingSignIn` signs in with the code in the URL.
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
    realtime: { heartbeatIntervalMs: CLIENT_HEARTBEAT_MS },
    global: {
      fetch: withSessionCheck(
        () => readToken(client.auth),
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
