import { createStore, type Store } from '../../shell/hooks/store'
import type { AuthClient, AuthSession } from './authClient'
import type { AuthUser } from './authUser'

export type AuthStatus = 'loading' | 'disabled' | 'timeout' | 'error' | 'authenticated' | 'anonymous'

export type AuthSnapshot = {
  status: AuthStatus
  user: AuthUser | null
  session: AuthSession | null
  /** Last error message, cleared by the next change of the session. */
  error: string | null
}

export type AuthOptions = {
  getClient: () => AuthClient
  /** Resolves when the backend client has loaded. If a download fails, it resolves after a later one succeeds. */
  onceClientLoaded?: () => Promise<unknown>
  /** Returns true if the player is certainly signed out, so that pages need not wait for the client. */
  isSurelySignedOut?: () => boolean
  /** Resolves when this tab can read a session that another tab has announced. Null if it can do so already. */
  whenStored?: (session: AuthSession | null) => Promise<void> | null
  /** Called with the user, or null for a guest, before components are updated. */
  onPlayerChange?: (user: AuthUser | null) => void
  /** Called before the player signs out on this page, and after the session has ended for any other reason. */
  onSignOut?: () => void
  /** Sends requests that still need the session. A sign-out waits for them. */
  beforeSignOut?: () => Promise<unknown>
  /** Called when the backend has ended the session without a sign-out by the player. */
  onSessionLost?: () => void
}

/** State shared by the modules of the auth store. */
export type AuthRecord = Readonly<AuthOptions> & {
  readonly store: Store<AuthSnapshot>
  readonly snapshot: AuthSnapshot
  isStarted?: boolean
  /** Undefined before the start and in builds without a backend. */
  client?: AuthClient
  /** The sign-out in progress. */
  pendingSignOut?: Promise<void>
}

export function newAuthRecord(options: AuthOptions): AuthRecord {
  const store = createStore<AuthSnapshot>({
    status: 'loading',
    user: null,
    session: null,
    error: null,
  })
  return {
    ...options,
    store,
    get snapshot() {
      return store.read()
    },
  }
}
