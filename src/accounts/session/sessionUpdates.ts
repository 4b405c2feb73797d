import { thrownMessage } from '../../shell/texts/thrownMessage'
import type { AuthClient, AuthSession } from './authClient'
import type { AuthRecord } from './authRecord'
import { hasStoredSession } from './storedSession'

const AUTH_SESSION_TIMEOUT_MS = 8000

export function setSession(auth: AuthRecord, session: AuthSession | null, error = auth.snapshot.error) {
  const previousUser = auth.snapshot.user
  const isOtherPlayer = previousUser !== null && previousUser.id !== session?.user.id
  auth.onPlayerChange?.(session?.user ?? null)
  auth.store.patch({ session, user: session?.user ?? null, status: session ? 'authenticated' : 'anonymous', error })
  // `onSignOut` is also called if the session has expired, or if a sign-out in another tab or another player's sign-in
  // has ended it.
  if (isOtherPlayer) auth.onSignOut?.()
}

/**
 * Ends the loading state without a result. With a stored session the identity stays unknown, because the session may
 * still be confirmed; otherwise the player is a guest.
 */
function finishWithoutSession(auth: AuthRecord, status: 'timeout' | 'error', error: string) {
  // The player may have signed in or out in the meantime.
  if (auth.snapshot.status !== 'loading') return
  if (!hasStoredSession()) auth.onPlayerChange?.(null)
  auth.store.patch({ status, error })
}

/** Starts the client. Only the first call has an effect. */
export function startAuth(auth: AuthRecord) {
  if (auth.isStarted) return
  auth.isStarted = true
  try {
    auth.client = auth.getClient()
  } catch (thrown) {
    auth.onPlayerChange?.(null)
    auth.store.patch({ status: 'disabled', error: thrownMessage(thrown, 'No backend is set up for this build.') })
    return
  }
  subscribeToSession(auth, auth.client)
}

/** Requests the session again after the backend has not responded. */
export function retrySession(auth: AuthRecord) {
  const { status } = auth.snapshot
  if (!auth.client || (status !== 'timeout' && status !== 'error')) return
  auth.store.patch({ status: 'loading', error: null })
  readSession(auth, auth.client, startLoading(auth))
}

type FinishLoading = (applyResult: () => void) => void

/** Starts the timeout of the loading state. The returned function ends this state; only its first call has an effect. */
function startLoading(auth: AuthRecord): FinishLoading {
  let isFinished = false
  const finishLoading: FinishLoading = (applyResult) => {
    if (isFinished) return
    isFinished = true
    clearTimeout(timer)
    applyResult()
  }
  const timer = setTimeout(() => {
    finishLoading(() => {
      const seconds = AUTH_SESSION_TIMEOUT_MS / 1000
      finishWithoutSession(auth, 'timeout', `Sign-in check timed out after ${seconds}s — your session may be stale.`)
    })
  }, AUTH_SESSION_TIMEOUT_MS)
  return finishLoading
}

function subscribeToSession(auth: AuthRecord, client: AuthClient) {
  const finishLoading = startLoading(auth)
  if (auth.isSurelySignedOut?.()) finishLoading(() => setSession(auth, null))

  let lastChange = 0
  const subscription = client.onAuthStateChange((event, session) => {
    // The client also sends an initial event without a session if it could not read the stored one.
    if (event === 'INITIAL_SESSION' && !session) return
    const change = ++lastChange
    const stored = auth.whenStored?.(session)
    if (stored) stored.then(() => change === lastChange && applyChange(auth, event, session))
    else applyChange(auth, event, session)
  })
  // If the client's code failed to load, the subscription must be repeated after the next successful download.
  Promise.resolve(subscription).catch(() => auth.onceClientLoaded?.().then(() => subscribeToSession(auth, client)))
  readSession(auth, client, finishLoading)
}

function applyChange(auth: AuthRecord, event: string, session: AuthSession | null) {
  // The client sends a sign-in event each time the player returns to the page, even if the session is the same.
  const isSameSession = event === 'SIGNED_IN' && session && session.access_token === auth.snapshot.session?.access_token
  if (isSameSession) auth.store.patch({ error: null })
  else setSession(auth, session, null)
}

function readSession(auth: AuthRecord, client: AuthClient, finishLoading: FinishLoading) {
  client.getSession().then(
    ({ data, error }) =>
      finishLoading(() =>
        error
          ? finishWithoutSession(auth, 'error', error.message || 'Could not read auth session.')
          : setSession(auth, data.session),
      ),
    (thrown) =>
      finishLoading(() => finishWithoutSession(auth, 'error', thrownMessage(thrown, 'Could not read auth session.'))),
  )
}
