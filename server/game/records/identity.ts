import { type BackendCalls, retryUntilReply, TIMEOUT_MS, withTimeout } from './backendCalls'

/**
 * The characters of a valid access token. Other tokens cannot be sent to the backend, and the failed request would look
 * as if the backend were down. The room would then keep waiting for the account.
 */
const VALID_TOKEN = /^[!-~]+$/

/**
 * The player behind an access token. If the backend is down, `later` waits until it responds, and returns null for an
 * invalid token.
 */
export type Identity =
  | { kind: 'player'; userId: string }
  | { kind: 'guest' | 'refused' }
  | { kind: 'unanswered'; later: () => Promise<string | null> }

export async function identify(calls: BackendCalls, accessToken: string | undefined): Promise<Identity> {
  const { backend } = calls
  if (accessToken === undefined || !backend) return { kind: 'guest' }
  if (!VALID_TOKEN.test(accessToken)) return { kind: 'refused' }
  const sentAtMs = Date.now()
  const findUserId = async () => ({ userId: await backend.userIdOf(accessToken, sentAtMs) })
  const result = await withTimeout(TIMEOUT_MS, findUserId()).catch(() => null)
  if (!result) return { kind: 'unanswered', later: () => findAccountLater(calls, findUserId) }
  return result.userId === undefined ? { kind: 'refused' } : { kind: 'player', userId: result.userId }
}

async function findAccountLater(
  calls: BackendCalls,
  findUserId: () => Promise<{ userId: string | undefined }>,
): Promise<string | null> {
  const result = await retryUntilReply(calls, 'identifying players', findUserId).catch(() => null)
  // The server shuts down. The promise stays pending, so that the player is not treated as a guest. The next process
  // sends the request again.
  if (!result) return new Promise(() => {})
  return result.userId ?? null
}
