import { withTimeout } from '../../shell/backend/withTimeout'
import type { AuthRecord } from './authRecord'
import { AUTH_SESSION_TIMEOUT_MS, setSession, startAuth } from './sessionUpdates'
import { forgetStoredSession } from './storedSession'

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
  // If the player closes the page before a slow backend responds, the session must still be removed.
  window.addEventListener('pagehide', forgetStoredSession)
  try {
    await finishRequests(auth)
    await endSession(auth)
  } finally {
    window.removeEventListener('pagehide', forgetStoredSession)
  }
}

async function endSession(auth: AuthRecord) {
  const { client } = auth
  auth.onSignOut?.()
  if (!client) return
  try {
    // The scope is "local", because the player may have a match running on another device.
    const { error } = await withTimeout(AUTH_SESSION_TIMEOUT_MS, client.signOut({ scope: 'local' }))
    if (!error) return
  } catch {
    // A timeout is handled below, like an error response.
  }
  // The backend did not respond. The player is signed out on this device anyway.
  forgetStoredSession()
  setSession(auth, null)
  client.signOut({ scope: 'local' }).catch(() => {})
}
