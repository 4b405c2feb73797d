import { useMemo } from 'react'
import type { AuthSnapshot } from './authRecord'
import { authStore } from './authStore'
import type { AuthUser } from './authUser'
import { hasStoredSession, readStoredUser } from './storedSession'
import { useAuth } from './useAuth'

/**
 * Identity of the player. "unknown" means that the device has a session that the backend has not confirmed yet.
 * Purchases, bookings and rewards must wait until the identity is known. `expectedId` is the account of that session:
 * its name and photo are shown, and matches played in the meantime are saved for it.
 */
export type PlayerIdentity =
  | { readonly kind: 'unknown'; readonly expectedId: string | null }
  | { readonly kind: 'guest' }
  | { readonly kind: 'member'; readonly userId: string }

const GUEST_IDENTITY: PlayerIdentity = { kind: 'guest' }

function identityKind({ status, user }: Pick<AuthSnapshot, 'status' | 'user'>): PlayerIdentity['kind'] {
  if (status === 'authenticated' && user) return 'member'
  if (status === 'loading') return 'unknown'
  // After a timeout or error the stored session may still be renewed.
  if (status === 'timeout' || status === 'error') return hasStoredSession() ? 'unknown' : 'guest'
  return 'guest'
}

function identityOf(kind: PlayerIdentity['kind'], userId = ''): PlayerIdentity {
  if (kind === 'member') return { kind, userId }
  return kind === 'guest' ? GUEST_IDENTITY : { kind, expectedId: readStoredUser()?.id ?? null }
}

/** Returns the current identity, for code outside React components. */
export function currentIdentity(): PlayerIdentity {
  const auth = authStore.getSnapshot()
  return identityOf(identityKind(auth), auth.user?.id)
}

/** Resolves when the identity is known. */
export function identityReady(): Promise<void> {
  return new Promise((resolve) => {
    if (currentIdentity().kind !== 'unknown') return resolve()
    const unsubscribe = authStore.subscribe(() => {
      if (currentIdentity().kind === 'unknown') return
      unsubscribe()
      resolve()
    })
  })
}

/** Returns the current identity. The object stays the same until the player changes. */
export function useIdentity(): PlayerIdentity {
  const auth = useAuth()
  const kind = identityKind(auth)
  const userId = auth.user?.id
  return useMemo(() => identityOf(kind, userId), [kind, userId])
}

/**
 * Returns a function that requests the session again, or null. It is needed if the identity is unknown because the
 * backend has not responded.
 */
export function useSessionRetry(): (() => void) | null {
  const auth = useAuth()
  return auth.status !== 'loading' && identityKind(auth) === 'unknown' ? authStore.retrySession : null
}

/** Returns the account whose name and photo are shown; null for a guest. */
export function useDisplayedUser(): AuthUser | null {
  const { user } = useAuth()
  const identity = useIdentity()
  return useMemo(
    () => (identity.kind === 'guest' ? null : identity.kind === 'member' ? user : readStoredUser()),
    [identity, user],
  )
}

/** Returns the user id for purchases and rewards. Null means "guest" or "unknown", so do not treat it as a guest. */
export const signedInUserId = (identity: PlayerIdentity): string | null =>
  identity.kind === 'member' ? identity.userId : null

/**
 * Returns whether the player has stayed the same since `signedInUserId` returned `userId`. Check this after every
 * response before you change records on the device, because somebody else may have signed in during the request.
 */
export const isSamePlayer = (userId: string | null): boolean => signedInUserId(currentIdentity()) === userId

/** Returns the account to which name, photo and matches belong, even if its session is not confirmed yet. */
export const ownerId = (identity: PlayerIdentity): string | null =>
  identity.kind === 'unknown' ? identity.expectedId : signedInUserId(identity)
