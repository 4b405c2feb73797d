import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { withFailureRecording } from '../telemetry/failedRequests'
import { type BackendSettings, resolveBackendConfig } from './backendConfig'
import { clientKeys, clientStorage } from './clientStorage'
import { CLIENT_HEARTBEAT_MS } from './keepConnected'
import { readToken, renewToken } from './renewToken'
import { fetchWithTokenRenewal, reportSessionOver } from './sessionEvents'
import { withTimeout } from './withTimeout'

export { isSupabaseConfigured } from './backendConfig'

/**
 * Timeout of requests to the account service, for which the client has none. All other requests would wait for a new
 * token until the phone gives up a lost connection, which takes up to 15 minutes.
 */
const ACCOUNT_TIMEOUT_MS = 15_000

/**
 * Cancels a request to the account service after a timeout. The player reads that a sign-in has failed only after its
 * request was cancelled, so that a late response cannot sign the player in when somebody else uses the device.
 */
function withCancellation(send: typeof fetch): typeof fetch {
  return async (input, init) => {
    if (!String(input).includes('/auth/v1/')) return send(input, init)
    const cancellation = new AbortController()
    try {
      return await withTimeout(ACCOUNT_TIMEOUT_MS, send(input, { ...init, signal: cancellation.signal }))
    } catch (thrown) {
      cancellation.abort()
      throw thrown
    }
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
    if ((await readCurrentToken()) === sentToken) {
      // The client deletes the session after this refusal.
      if (!isChange && text.includes('session_not_found')) reportSessionOver()
      return new Response(text, response)
    }
    // The client handles a change as if the connection had been lost, and a refusal without ending the session.
    if (isChange) throw new TypeError('Failed to fetch')
    return new Response(JSON.stringify({ message: 'The session has ended.' }), { status: 401 })
  }
}

export function createSupabaseBrowserClient(settings?: BackendSettings): SupabaseClient {
  const { url, anonKey } = resolveBackendConfig(settings)
  const storageKey = `sb-${new URL(url).hostname.split('.')[0]}-auth-token`
  // The session of a backend that this build no longer uses would be taken for the present one.
  for (const key of clientKeys()) if (!key.startsWith(storageKey)) clientStorage.removeItem(key)
  const client: SupabaseClient = createClient(url, anonKey, {
    auth: {
      storage: clientStorage,
      storageKey,
      autoRefreshToken: true,
      // `runPendingSignIn` signs in with the code in the URL.
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
    realtime: { heartbeatIntervalMs: CLIENT_HEARTBEAT_MS },
    global: {
      fetch: withSessionCheck(
        () => readToken(client.auth),
        withCancellation(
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
