import type { AuthUser } from './authUser'
import type { GuestDetails } from './signUp'

export type AuthSession = { access_token: string; user: AuthUser }
export type AuthProviderId = 'google' | 'facebook'
export type AuthResult<T = void> = { ok: true; value: T } | { ok: false; reason: string }

type Failure = { message: string; code?: string; status?: number } | null

/** The part of the backend's auth client that is used here. */
export type AuthClient = {
  getSession(): Promise<{ data: { session: AuthSession | null }; error: Failure }>
  onAuthStateChange(listener: (event: string, session: AuthSession | null) => void): {
    data: { subscription: { unsubscribe(): void } }
  }
  signInWithPassword(credentials: { email: string; password: string }): Promise<{ error: Failure }>
  signUp(credentials: {
    email: string
    password: string
    options: { emailRedirectTo: string; data: GuestDetails }
  }): Promise<{
    data: { user: Pick<AuthUser, 'identities'> | null; session: unknown }
    error: Failure
  }>
  signInWithOAuth(request: {
    provider: AuthProviderId
    options: { redirectTo: string; skipBrowserRedirect?: boolean; queryParams?: Record<string, string> }
  }): Promise<{ data: { url: string | null }; error: Failure }>
  updateUser(change: { data: GuestDetails }): Promise<{ error: Failure }>
  /** Requests a new access token. If the backend refuses the request, the client ends the session automatically. */
  refreshSession(): Promise<{ error: Failure }>
  signOut(options?: { scope: 'global' | 'local' }): Promise<{ error: Failure }>
}
