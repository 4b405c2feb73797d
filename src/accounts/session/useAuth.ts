import { useMemo, useSyncExternalStore } from 'react'
import { isBackendConfigured } from '../../shell/backend/backend'
import type { AuthSnapshot } from './authRecord'
import { authStore } from './authStore'
import type { AuthOperations } from './createAuthStore'

const { getSnapshot, subscribe, finishRequests: _, loseSession: __, ...operations } = authStore

export type AuthState = AuthSnapshot & AuthOperations & { isConfigured: boolean }

/**
 * Returns the signed-in user and all sign-in functions. The player is signed in if `status` is "authenticated" and
 * `user` is set.
 */
export function useAuth(): AuthState {
  const snapshot = useSyncExternalStore(subscribe, getSnapshot, getSnapshot)
  const isConfigured = isBackendConfigured()
  return useMemo(() => ({ ...operations, ...snapshot, isConfigured }), [snapshot, isConfigured])
}
