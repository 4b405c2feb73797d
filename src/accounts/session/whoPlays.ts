import { useMemo } from 'react'
import type { AuthSnapshot } from './authRecord'
import type { AuthUser } from './authUser'
import { hasStoredSession, readStoredUser } from './storedSession'
import { authStore, useAuth } from './useAuth'

/**
 * Identity of the player. "unknown" means that the device has a session that the backend has not confirmed yet.
 * Purchases, bookings and rewards must wait until the identity is known. `expectedId` is the account of that session:
 * its name and photo are shown, and matches played in the meantime are saved for it.
 */
export type WhoPlays =
  | { readonly kind: 'unknown'; readonly expectedId: string | null }
  | { readonly kind: 'guest' }
  | { readonly kind: 'member'; readonly userId: string }

const GUEST: WhoPlays = { kind: 'guest' }

function kindOf({ status, user }: Pick<AuthSnapshot, 'status' | 'user'>): WhoPlays['kind'] {
  if (status === 'authenticated' && user) return 'member'
  if (status === 'loading') return 'unknown'
  // After a timeout or error the stored session may still be renewed.
  if (status === 'timeout' || status === 'error') return hasStoredSession() ? 'unknown' : 'guest'
  return 'guest'
}

function whoIs(kind: WhoPlays['kind'], userId = ''): WhoPlays {
  if (kind === 'member') return { kind, userId }
  return kind === 'guest' ? GUEST : { kind, expectedId: readStoredUser()?.id ?? null }
}

/** Returns the current identity, for code outside React components. */
export function whoPlays(): WhoPlays {
  const auth = authStore.getSnapshot()
  return whoIs(kindOf(auth), auth.user?.id)
}

/** Resolves when the identity is known. */
export function whoIsKnown(): Promise<void> {
  return new Promise((resolve) => {
    if (whoPlays().kind !== 'unknown') return resolve()
    const stop = authStore.subscribe(() => {
      if (whoPlays().kind === 'unknown') return
      stop()
      resolve()
    })
  })
}

/** Returns the current identity. The object stays the same until the player changes. */
export function useWhoPlays(): WhoPlays {
  const auth = useAuth()
  const kind = kindOf(auth)
  const userId = auth.user?.id
  return useMemo(() => whoIs(kind, userId), [kind, userId])
}

/** Returns the account whose name and photo are shown; null for a guest. */
export function useShownUser(): AuthUser | null {
  const { user } = useAuth()
  const who = useWhoPlays()
  return useMemo(() => (who.kind === 'guest' ? null : who.kind === 'member' ? user : readStoredUser()), [who, user])
}

/** Returns the user id for purchases and rewards. Null means "guest" or "unknown", so do not treat it as a guest. */
export const memberId = (who: WhoPlays): string | null => (who.kind === 'member' ? who.userId : null)

/** Returns the account to which name, photo and matches belong, even if its session is not confirmed yet. */
export const ownerId = (who: WhoPlays): string | null => (who.kind === 'unknown' ? who.expectedId : memberId(who))
