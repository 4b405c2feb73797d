import { useMemo, useSyncExternalStore } from 'react'
import { getBackendClient, isBackendConfigured, onceClientLoaded } from '../../shell/backend/backend'
import { onSessionOver } from '../../shell/backend/sessionSigns'
import { accountNotice } from './accountNotice'
import type { AuthSnapshot } from './authRecord'
import { type AuthOperations, createAuthStore } from './authStore'
import { isNobodySignedIn } from './isNobodySignedIn'
import { openRecordsOf } from './openRecordsOf'
import { untoldDetails } from './signUp'
import { forgetTabRecords } from './storedSession'

const signOutListeners = new Set<() => void>()

/**
 * For what a page remembers of the signed-in player and must not outlive the session; it may be told twice. What is
 * kept in the session storage goes by itself. Answers a remover.
 */
export function onSignOut(listener: () => void): () => void {
  signOutListeners.add(listener)
  return () => signOutListeners.delete(listener)
}

const farewells = new Set<() => Promise<unknown>>()

/** For what must reach the backend while the session still lives; a sign-out waits for it, but not long. Answers a remover. */
export function beforeSignOut(farewell: () => Promise<unknown>): () => void {
  farewells.add(farewell)
  return () => farewells.delete(farewell)
}

export const authStore = createAuthStore({
  getClient: () => getBackendClient().auth,
  onceClientLoaded: () => onceClientLoaded(),
  isNobodySignedIn,
  onPlayer(user) {
    // Whoever is in again needs no news of the account. The end of a session may be told before the page hears of it.
    if (user) accountNotice.dismiss()
    openRecordsOf(user)
    const data = user && untoldDetails(user)
    // What gets lost is told with the next session.
    if (data)
      getBackendClient()
        .auth.updateUser({ data })
        .catch(() => {})
  },
  beforeSignOut: () => Promise.allSettled([...farewells].map((farewell) => farewell())),
  onSessionLost: () => accountNotice.show({ kind: 'signed-out' }),
  onSignOut() {
    forgetTabRecords()
    for (const listener of [...signOutListeners]) listener()
  },
})

onSessionOver(authStore.loseSession)

const { getSnapshot, subscribe, expectCode: _, loseSession: __, ...operations } = authStore

export type AuthState = AuthSnapshot & AuthOperations & { isConfigured: boolean }

/** Who is signed in, and every way in and out. Signed in means: `status` is "authenticated" and `user` is there. */
export function useAuth(): AuthState {
  const snapshot = useSyncExternalStore(subscribe, getSnapshot, getSnapshot)
  const isConfigured = isBackendConfigured()
  return useMemo(() => ({ ...operations, ...snapshot, isConfigured }), [snapshot, isConfigured])
}
