import type { AuthProviderId, AuthResult } from './authClient'
import { type AuthOptions, type AuthSnapshot, newAuthRecord } from './authRecord'
import {
  type ReturnPath,
  requestPasswordReset,
  setAccountName,
  setNewPassword,
  signInWithOAuth,
  signInWithPassword,
  signUpWithPassword,
} from './authRequests'
import { endChoosingPassword, startChoosingPassword } from './choosingPassword'
import { startAuth } from './followSession'
import { readPasswordReset } from './passwordReset'
import { signOut } from './signOut'

export type AuthOperations = {
  signInWithPassword(email: string, password: string): Promise<AuthResult>
  signUpWithPassword(
    email: string,
    password: string,
    options?: ReturnPath,
  ): Promise<AuthResult<{ needsEmailConfirmation: boolean }>>
  signInWithOAuth(provider: AuthProviderId, options?: ReturnPath): Promise<AuthResult>
  requestPasswordReset(email: string, options?: ReturnPath): Promise<AuthResult>
  /** Sets the new password after a reset link. */
  setNewPassword(password: string): Promise<AuthResult>
  keepOldPassword(): void
  /** What the account calls the player. */
  setAccountName(name: string): Promise<AuthResult>
  signOut(): Promise<void>
}

export type AuthStore = AuthOperations & {
  getSnapshot(): AuthSnapshot
  subscribe(listener: () => void): () => void
  /** A sign-in's code stands in the address, and the client is about to take it. Answers how to undo this. */
  expectCode(): () => void
  /** The backend has told that the session is over. */
  loseSession(): void
}

/** Who is signed in, as every page sees it: one reading of the session and one subscription for all of them. */
export function createAuthStore(options: AuthOptions): AuthStore {
  const auth = newAuthRecord(options)
  const keepOldPassword = () => endChoosingPassword(auth)

  return {
    getSnapshot: () => auth.snapshot,
    subscribe(listener) {
      auth.listeners.add(listener)
      startAuth(auth)
      return () => auth.listeners.delete(listener)
    },
    expectCode() {
      if (readPasswordReset() !== 'asked') return () => {}
      startChoosingPassword(auth)
      return keepOldPassword
    },
    loseSession() {
      if (!auth.leaving) auth.onSessionLost?.()
    },

    signInWithPassword: (email, password) => signInWithPassword(auth, email, password),
    signUpWithPassword: (email, password, path) => signUpWithPassword(auth, email, password, path),
    signInWithOAuth: (provider, path) => signInWithOAuth(auth, provider, path),
    requestPasswordReset: (email, path) => requestPasswordReset(auth, email, path),
    setNewPassword: (password) => setNewPassword(auth, password),
    keepOldPassword,
    setAccountName: (name) => setAccountName(auth, name),
    signOut: () => signOut(auth),
  }
}
