import { notifyListeners } from '../hooks/notifyListeners'
import { isCurrentSession, sessionEndSignal } from './clientStorage'
import { isRecord } from './isRecord'

/** Returns true for an expired access token. The code depends on the version of the backend. */
export const isExpiredTokenCode = (code: unknown): boolean => code === 'PGRST301' || code === 'PGRST303'

const listeners = new Set<() => void>()

/** Calls `listener` when the backend has ended the session. Two refused requests can call it twice. */
export function onSessionOver(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const reportSessionOver = () => notifyListeners(listeners)

/**
 * Returns the `fetch` function of the shared client, through which all backend requests pass. If a request fails
 * because the access token has expired, the token is renewed and the request is repeated once.
 */
export const fetchWithTokenRenewal =
  (renew: (rejectedToken: string) => Promise<string | undefined>): typeof fetch =>
  async (input, init) => {
    const url = String(input)
    const response = await (isTokenRenewal(url) ? fetchUntilSignOut(input, init) : fetch(input, init))
    if (isTokenRenewal(url)) {
      // After a temporary error the session must be kept. The client deletes it after each failed renewal, unless the
      // status is 503.
      if (!isFinalResponse(response)) return new Response(response.body, { status: 503, headers: response.headers })
      if (!response.ok && isCurrentSession(JSON.parse(String(init?.body)).refresh_token)) reportSessionOver()
    }
    if (isAuthRequest(url)) return response.ok ? withLocalExpiryTime(response) : response

    const headers = new Headers(init?.headers)
    const rejectedToken = (await isTokenRefused(response)) && headers.get('authorization')?.replace(/^Bearer /i, '')
    const renewedToken = rejectedToken && (await renew(rejectedToken).catch(() => undefined))
    if (!renewedToken) return response
    headers.set('authorization', `Bearer ${renewedToken}`)
    return fetch(input, { ...init, headers })
  }

/**
 * Renews a token. If the player signs out meanwhile, the renewal is refused at once: the player's other requests wait for
 * it, and would otherwise be sent with the token of the next player.
 */
const fetchUntilSignOut: typeof fetch = (input, init) =>
  new Promise((resolve, reject) => {
    const headers = { 'content-type': 'application/json' }
    const refusal = new Response('{"message":"The session has ended."}', { status: 403, headers })
    sessionEndSignal().addEventListener('abort', () => resolve(refusal))
    fetch(input, init).then(resolve, reject)
  })

/**
 * Returns true for requests to the account service. They must not wait for a new token, because the client renews the
 * token only after these requests have finished.
 */
const isAuthRequest = (url: string) => url.includes('/auth/v1/')

const isTokenRenewal = (url: string) => url.includes('grant_type=refresh_token')

/** Returns false for temporary errors: rate limits, server errors, and HTML pages from a gateway. */
const isFinalResponse = ({ status, headers }: Response) =>
  status !== 429 && status < 500 && (headers.get('content-type') ?? '').includes('json')

async function isTokenRefused(response: Response): Promise<boolean> {
  if (response.status !== 401) return false
  const body: unknown = await response
    .clone()
    .json()
    .catch(() => null)
  return isRecord(body) && isExpiredTokenCode(body.code)
}

/**
 * The client compares the session's expiry time with the device's clock, which may be wrong by minutes. The expiry time
 * is therefore recalculated from the device's current time.
 */
async function withLocalExpiryTime(response: Response): Promise<Response> {
  const body: unknown = await response
    .clone()
    .json()
    .catch(() => null)
  if (!isRecord(body) || typeof body.expires_in !== 'number') return response
  const expires_at = Math.floor(Date.now() / 1000) + body.expires_in
  return new Response(JSON.stringify({ ...body, expires_at }), response)
}
