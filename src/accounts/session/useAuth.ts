import { useMemo, useSyncExternalStore } from 'react'
import { getBackendClient, isBackendConfigured } from '../../shell/backend/backend'
import { type AuthOperations, type AuthSnapshot, createAuthStore } from './authStore'
import { forgetTabRecords } from './forgetStoredSession'

const signOutListeners = new Set<() => void>()

/**
 * For what a page remembers of the signed-in player and must not outlive the session; it may be told twice. What is
 * kept in the session storage goes by itself. Answers a remover.
 */
export function onSignOut(listener: () => void): () => void {
  signOutListeners.add(listener)
  return () => signOutListeners.delete(listener)
}

export const authStore = createAuthStore({
  getClient: () => getBackendClient().auth,
  onSignOut() {
    forgetTabRecords()
    for (const listener of [...signOutListeners]) listener()
  },
})

const { getSnapshot, subscribe, expectCode: _, ...operations } = authStore

export type AuthState = AuthSnapshot & AuthOperations & { isConfigured: boolean }

/** Who is signed in, and every way in and out. Signed in means: `status` is "authenticated" and `user` is there. */
export function useAuth(): AuthState {
  const now = useSyncExternalStore(subscribe, getSnapshot, getSnapshot)
  const isConfigured = isBackendConfigured()
  return useMemo(() => ({ ...operations, ...now, isConfigured }), [now, isConfigured])
}
