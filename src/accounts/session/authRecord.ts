import type { AuthClient, AuthSession } from './authClient'
import type { AuthUser } from './authUser'
import { readPasswordReset } from './passwordReset'

export type AuthStatus = 'loading' | 'disabled' | 'timeout' | 'error' | 'authenticated' | 'anonymous'

export type AuthSnapshot = {
  status: AuthStatus
  user: AuthUser | null
  session: AuthSession | null
  /** Text of the last failure; the next change of the session clears it. */
  error: string | null
  /** The session comes from a password-reset link, and no new password is set yet. */
  choosingPassword: boolean
}

export type AuthOptions = {
  getClient: () => AuthClient
  /** Ends when the client's code has loaded after all. */
  onceClientLoaded?: () => Promise<unknown>
  /** Whether nobody can be signed in, so that no page waits for the client to say so. */
  isNobodySignedIn?: () => boolean
  /** Told who plays, null for a guest, before any screen hears of it. */
  onPlayer?: (user: AuthUser | null) => void
  /** Told when the signed-in player leaves: before a sign-out on this page, and after every end of the session. */
  onSignOut?: () => void
  /** Awaited before a sign-out on this page, for what needs the session a last time. */
  beforeSignOut?: () => Promise<unknown>
  /** The backend has ended the session; the player did not ask for it here. */
  onSessionLost?: () => void
}

/** What the modules behind the auth store share. */
export type AuthRecord = Readonly<AuthOptions> & {
  readonly listeners: Set<() => void>
  snapshot: AuthSnapshot
  started?: boolean
  /** Absent before the start, and in a build without a backend. */
  client?: AuthClient
  /** The sign-out that is under way. */
  leaving?: Promise<void>
}

export const newAuthRecord = (options: AuthOptions): AuthRecord => ({
  ...options,
  listeners: new Set(),
  snapshot: {
    status: 'loading',
    user: null,
    session: null,
    error: null,
    choosingPassword: readPasswordReset() === 'open',
  },
})

export function updateAuth(auth: AuthRecord, change: Partial<AuthSnapshot>) {
  auth.snapshot = { ...auth.snapshot, ...change }
  for (const listener of [...auth.listeners]) listener()
}
