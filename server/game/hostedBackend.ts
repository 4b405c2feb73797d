import { AuthClient, isAuthRetryableFetchError } from '@supabase/supabase-js'
import * as v from 'valibot'
import type { GameServerBackend } from '../backend/gameServerBackend'
import { hostedBackendUrl, hostedServiceKey } from '../serverSettings'

const TIMEOUT_MS = 5000
const MAX_REASON_LENGTH = 300
const UserBody = v.object({ id: v.string() })
/** The error format of the backend's services. */
const ErrorBody = v.object({
  code: v.optional(v.unknown()),
  message: v.optional(v.string()),
  msg: v.optional(v.string()),
})

/** The backend has rejected the key or token. */
class NotAllowedError extends Error {}

/** Returns the hosted backend from the environment variables, or undefined if they are incomplete. */
export async function configuredBackend(): Promise<GameServerBackend | undefined> {
  const url = hostedBackendUrl()
  const key = hostedServiceKey()
  return url && key ? connectHostedBackend(url, key) : undefined
}

/**
 * Prints a warning if the game server has no backend. Call it after the start, so that an error during the start remains
 * the only output.
 */
export function warnIfNobodyIsPaid(backend: GameServerBackend | undefined): void {
  if (!backend)
    console.warn('Without VITE_BACKEND_URL and BACKEND_SERVICE_KEY, everybody is a guest and nothing is paid.')
}

/** Connects the game server to a hosted backend, with the service key that only servers have. */
export function connectHostedBackend(baseUrl: string, key: string): GameServerBackend {
  const serviceKey = key.trim()
  let isKeyRefused = false

  async function sendRequest(path: string, token: string, body?: unknown): Promise<unknown> {
    try {
      const response = await fetch(`${baseUrl}${path}`, {
        method: body === undefined ? 'GET' : 'POST',
        headers: { apikey: serviceKey, authorization: `Bearer ${token}`, 'content-type': 'application/json' },
        body: body === undefined ? undefined : JSON.stringify(body),
        signal: AbortSignal.timeout(TIMEOUT_MS),
      })
      if (response.ok) return response.status === 204 ? null : await response.json()
      const reason = `The backend answered ${response.status}: ${errorMessageIn(await response.text())}`
      throw response.status === 401 || response.status === 403 ? new NotAllowedError(reason) : new Error(reason)
    } catch (cause) {
      throw withoutSecrets(cause, [serviceKey, token])
    }
  }

  /**
   * Returns the player of a token that has expired since it was sent, because the backend was down in the meantime. The
   * backend's public keys verify the token. A backend that signs its tokens with a shared secret has no such keys.
   */
  async function userIdOfExpiredToken(token: string, sentAtMs: number): Promise<string | undefined> {
    const auth = new AuthClient({
      url: `${baseUrl}/auth/v1`,
      headers: { apikey: serviceKey },
      persistSession: false,
      autoRefreshToken: false,
    })
    const { data, error } = await auth
      .getClaims(token, { allowExpired: true })
      .catch(() => ({ data: null, error: null }))
    if (isAuthRetryableFetchError(error)) throw error
    const expiresAtMs = (data?.claims.exp ?? 0) * 1000
    return sentAtMs < expiresAtMs && expiresAtMs <= Date.now() ? data?.claims.sub : undefined
  }

  return {
    async userIdOf(token, sentAtMs = Date.now()) {
      try {
        return v.parse(UserBody, await sendRequest('/auth/v1/user', token)).id
      } catch (cause) {
        // A rejection means that the player's token is invalid, unless the service key is wrong: the backend then
        // rejects valid tokens as well.
        if (cause instanceof NotAllowedError && !isKeyRefused) return userIdOfExpiredToken(token, sentAtMs)
        throw cause
      }
    },
    async call(name, args) {
      try {
        const result = await sendRequest(`/rest/v1/rpc/${name}`, serviceKey, args)
        isKeyRefused = false
        return result
      } catch (cause) {
        isKeyRefused = cause instanceof NotAllowedError
        if (isKeyRefused) throw new Error(`BACKEND_SERVICE_KEY is not accepted. ${reasonOf(cause)}`)
        throw cause
      }
    },
  }
}

/** Returns the message of an error. Gateways respond with HTML instead of JSON. */
function errorMessageIn(text: string): string {
  try {
    const { code, message, msg } = v.parse(ErrorBody, JSON.parse(text))
    return [code, message ?? msg].filter(Boolean).join(' ')
  } catch {
    return text.replace(/\s+/g, ' ')
  }
}

/**
 * Returns an error for the log. Error messages of the platform can contain the request's headers, so secrets are
 * removed.
 */
function withoutSecrets(cause: unknown, secrets: string[]): Error {
  const safeMessage = secrets
    .reduce((text, secret) => text.replaceAll(secret, '…'), reasonOf(cause))
    .slice(0, MAX_REASON_LENGTH)
  return cause instanceof NotAllowedError ? new NotAllowedError(safeMessage) : new Error(safeMessage)
}

function reasonOf(cause: unknown): string {
  if (!(cause instanceof Error)) return String(cause)
  const { cause: rootCause } = cause
  if (!(rootCause instanceof Error)) return cause.message
  return `${cause.message}: ${rootCause.message || ('code' in rootCause ? rootCause.code : rootCause.name)}`
}
