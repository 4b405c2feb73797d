import { deleteSession, endLocalSession } from '../../shell/backend/clientStorage'
import { withTimeout } from '../../shell/backend/withTimeout'
import type { AuthSession } from './authClient'
import type { AuthRecord } from './authRecord'
import { requestAccounts } from './requestAccounts'
import { setSession, startAuth } from './sessionUpdates'
import { readStoredSession, type StoredSession } from './storedSession'

/** Longest time that a sign-out waits for requests that still need the session. */
const SIGN_OUT_TIMEOUT_MS = 2000

/** Signs the player out. Simultaneous calls share one sign-out. */
export function signOut(auth: AuthRecord): Promise<void> {
  auth.pendingSignOut ??= runSignOut(auth).finally(() => {
    auth.pendingSignOut = undefined
  })
  return auth.pendingSignOut
}

/** Sends the requests that still need the session. */
export async function finishRequests({ snapshot, beforeSignOut }: AuthRecord): Promise<void> {
  if (snapshot.user && beforeSignOut) await withTimeout(SIGN_OUT_TIMEOUT_MS, beforeSignOut()).catch(() => {})
}

async function runSignOut(auth: AuthRecord) {
  startAuth(auth)
  // If the player closes the page before these requests have finished, the session must still be removed.
  window.addEventListener('pagehide', deleteSession)
  try {
    await finishRequests(auth)
    endSession(auth)
  } finally {
    window.removeEventListener('pagehide', deleteSession)
  }
}

/** Ends the session on this device at once, because the next player may sign in before the backend has responded. */
function endSession(auth: AuthRecord) {
  auth.onSignOut?.()
  if (!auth.client) return
  const session = readStoredSession()
  endLocalSession(auth.client).catch(() => {})
  setSession(auth, null)
  if (session) revokeSession(session).catch(() => {})
}

/** Ends the session in the backend. The requests name its tokens, so they cannot end the session of the next player. */
async function revokeSession({ access_token, refresh_token }: StoredSession) {
  // The scope is "local", because the player may have a match running on another device.
  const send = (token: string) => requestAccounts('logout?scope=local', { token, keepalive: true })
  const { error } = await send(access_token)
  if (error?.status !== 401 && error?.status !== 403) return
  // The token has expired.
  const request = { body: { refresh_token }, keepalive: true, timeoutMs: 15_000 }
  const { data } = await requestAccounts<AuthSession>('token?grant_type=refresh_token', request)
  if (data) await send(data.access_token)
}
