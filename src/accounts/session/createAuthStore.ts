import type { AuthProviderId, AuthResult } from './authClient'
import { type AuthOptions, type AuthSnapshot, newAuthRecord } from './authRecord'
import {
  type ReturnPath,
  requestPasswordReset,
  setAccountName,
  signInWithOAuth,
  signInWithPassword,
  signUpWithPassword,
} from './authRequests'
import { retrySession, startAuth } from './sessionUpdates'
import { finishRequests, signOut } from './signOut'

export type AuthOperations = {
  signInWithPassword(email: string, password: string): Promise<AuthResult>
  signUpWithPassword(
    email: string,
    password: string,
    options?: ReturnPath,
  ): Promise<AuthResult<{ needsEmailConfirmation: boolean }>>
  signInWithOAuth(provider: AuthProviderId, options?: ReturnPath): Promise<AuthResult>
  requestPasswordReset(email: string, options?: ReturnPath): Promise<AuthResult>
  /** Changes the player's name in the account. */
  setAccountName(name: string): Promise<AuthResult>
  signOut(): Promise<void>
}

export type AuthStore = AuthOperations & {
  getSnapshot(): AuthSnapshot
  subscribe(listener: () => void): () => void
  /** Sends the requests that still need the session. Call this before another account replaces it. */
  finishRequests(): Promise<void>
  /** Called when the backend has ended the session. */
  loseSession(): void
  /** Requests the session again after the backend has not responded. */
  retrySession(): void
}

/** Creates the store for the signed-in user. All components share one request and one subscription. */
export function createAuthStore(options: AuthOptions): AuthStore {
  const auth = newAuthRecord(options)

  return {
    getSnapshot: () => auth.snapshot,
    subscribe(listener) {
      const unsubscribe = auth.store.subscribe(listener)
      startAuth(auth)
      return unsubscribe
    },
    finishRequests: () => finishRequests(auth),
    loseSession() {
      if (!auth.pendingSignOut) auth.onSessionLost?.()
    },
    retrySession: () => retrySession(auth),

    signInWithPassword: (email, password) => signInWithPassword(auth, email, password),
    signUpWithPassword: (email, password, options) => signUpWithPassword(auth, email, password, options),
    signInWithOAuth: (provider, options) => signInWithOAuth(auth, provider, options),
    requestPasswordReset: (email, options) => requestPasswordReset(auth, email, options),
    setAccountName: (name) => setAccountName(auth, name),
    signOut: () => signOut(auth),
  }
}
