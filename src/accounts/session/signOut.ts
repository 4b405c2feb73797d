import { answerWithin } from '../../shell/backend/answerWithin'
import type { AuthRecord } from './authRecord'
import { forgetPasswordReset } from './choosingPassword'
import { AUTH_SESSION_TIMEOUT_MS, setSession, startAuth } from './followSession'
import { forgetStoredSession } from './storedSession'

/** What has to be told to the backend while the session lives may hold a sign-out up for so long. */
const FAREWELL_MS = 2000

/** Whoever asks again meanwhile waits for the same sign-out. */
export function signOut(auth: AuthRecord): Promise<void> {
  auth.leaving ??= leave(auth).finally(() => {
    auth.leaving = undefined
  })
  return auth.leaving
}

async function leave(auth: AuthRecord) {
  startAuth(auth)
  const { beforeSignOut } = auth
  // A player who closes the page without waiting for a slow backend has left, too.
  window.addEventListener('pagehide', forgetStoredSession)
  try {
    if (auth.snapshot.user && beforeSignOut) await answerWithin(FAREWELL_MS, beforeSignOut()).catch(() => {})
    await endSession(auth)
  } finally {
    window.removeEventListener('pagehide', forgetStoredSession)
  }
}

async function endSession(auth: AuthRecord) {
  const { client } = auth
  auth.onSignOut?.()
  forgetPasswordReset(auth)
  if (!client) return
  try {
    // Here alone, as the player is told: a match on the phone goes on.
    const { error } = await answerWithin(AUTH_SESSION_TIMEOUT_MS, client.signOut({ scope: 'local' }))
    if (!error) return
  } catch {
    // below
  }
  // The backend cannot be told. On this device the player is signed out all the same.
  forgetStoredSession()
  setSession(auth, null)
  client.signOut({ scope: 'local' }).catch(() => {})
}
