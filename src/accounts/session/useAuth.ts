import { useMemo, useSyncExternalStore } from 'react'
import { getBackendClient, isBackendConfigured } from '../../shell/backend'
import { type AuthOperations, type AuthSnapshot, createAuthStore } from './authStore'

const signOutListeners = new Set<() => void>()

/** For what belongs to the signed-in player and must not outlive the session. Answers a remover. */
export function onSignOut(listener: () => void): () => void {
  signOutListeners.add(listener)
  return () => signOutListeners.delete(listener)
}

export const authStore = createAuthStore({
  getClient: () => getBackendClient().auth,
  onSignOut() {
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
