import { thrownMessage } from '../../shell/texts/thrownMessage'
import type { AuthClient, AuthSession } from './authClient'
import { type AuthRecord, updateAuth } from './authRecord'
import { endChoosingPassword, startChoosingPassword } from './choosingPassword'
import { hasStoredSession } from './storedSession'

export const AUTH_SESSION_TIMEOUT_MS = 8000

export function setSession(auth: AuthRecord, session: AuthSession | null, error = auth.snapshot.error) {
  const before = auth.snapshot.user
  auth.onPlayer?.(session?.user ?? null)
  updateAuth(auth, { session, user: session?.user ?? null, status: session ? 'authenticated' : 'anonymous', error })
  if (!session) endChoosingPassword(auth)
  // The player also leaves when another tab signs out, the session runs out, or somebody else takes over.
  if (before && before.id !== session?.user.id) auth.onSignOut?.()
}

/** Nobody has said who plays. Whoever left a session here may still be confirmed; without one it is a guest. */
function giveUp(auth: AuthRecord, status: 'timeout' | 'error', error: string) {
  if (!hasStoredSession()) auth.onPlayer?.(null)
  updateAuth(auth, { status, error })
}

/** The first reader or request starts the client; the others find it at work. */
export function startAuth(auth: AuthRecord) {
  if (auth.started) return
  auth.started = true
  try {
    auth.client = auth.getClient()
  } catch (thrown) {
    auth.onPlayer?.(null)
    updateAuth(auth, { status: 'disabled', error: thrownMessage(thrown, 'No backend is set up for this build.') })
    return
  }
  follow(auth, auth.client)
}

function follow(auth: AuthRecord, client: AuthClient) {
  let settled = false
  const settle = (apply: () => void) => {
    if (settled) return
    settled = true
    clearTimeout(timer)
    apply()
  }
  const timer = setTimeout(() => {
    settle(() => {
      // A change of the session may have brought the player in before the reading answered.
      if (auth.snapshot.status !== 'loading') return
      const seconds = AUTH_SESSION_TIMEOUT_MS / 1000
      giveUp(auth, 'timeout', `Sign-in check timed out after ${seconds}s — your session may be stale.`)
    })
  }, AUTH_SESSION_TIMEOUT_MS)
  if (auth.isNobodySignedIn?.()) settle(() => setSession(auth, null))

  const following = client.onAuthStateChange((event, session) => {
    // The client reports "no session" first of all also when it merely could not read one.
    if (event === 'INITIAL_SESSION' && !session) return
    if (event === 'PASSWORD_RECOVERY') startChoosingPassword(auth)
    // Each return to the page is reported as another sign-in; the same session is no news.
    const isKnown = event === 'SIGNED_IN' && session && session.access_token === auth.snapshot.session?.access_token
    if (isKnown) updateAuth(auth, { error: null })
    else setSession(auth, session, null)
  })
  // The client's code may be lost on its way, and whoever fetches it the next time does not follow the session.
  Promise.resolve(following).catch(() => auth.onceClientLoaded?.().then(() => follow(auth, client)))
  client.getSession().then(
    ({ data, error }) =>
      settle(() =>
        error ? giveUp(auth, 'error', error.message || 'Could not read auth session.') : setSession(auth, data.session),
      ),
    (thrown) => settle(() => giveUp(auth, 'error', thrownMessage(thrown, 'Could not read auth session.'))),
  )
}
