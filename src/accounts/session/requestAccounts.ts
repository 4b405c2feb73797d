import { resolveBackendConfig } from '../../shell/backend/backendConfig'

export type AuthError = { message: string; name?: string; status?: number }
type Response<T> = { data: T; error: null } | { data: null; error: AuthError }
type Options = {
  method?: 'GET' | 'POST' | 'PUT'
  body?: object
  token?: string
  /** Continues the request after the page was closed. */
  keepalive?: boolean
  timeoutMs?: number
}

/**
 * Sends a request to the accounts service for an account that is not signed in here. The backend client would use and
 * change the player's own session.
 */
export async function requestAccounts<T = unknown>(
  path: string,
  { method = 'POST', body, token, keepalive, timeoutMs = 8000 }: Options,
): Promise<Response<T>> {
  const { url, anonKey } = resolveBackendConfig()
  try {
    const response = await fetch(`${url}/auth/v1/${path}`, {
      method,
      headers: {
        apikey: anonKey,
        'content-type': 'application/json',
        ...(token && { authorization: `Bearer ${token}` }),
      },
      body: body && JSON.stringify(body),
      keepalive,
      signal: AbortSignal.timeout(timeoutMs),
    })
    const { status } = response
    const data = status === 204 ? null : await response.json()
    return response.ok ? { data, error: null } : { data: null, error: { message: data.msg ?? '', status } }
  } catch {
    return { data: null, error: { message: 'Failed to fetch', status: 0 } }
  }
}
