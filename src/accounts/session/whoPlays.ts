import { useMemo } from 'react'
import type { AuthSnapshot } from './authRecord'
import type { AuthUser } from './authUser'
import { hasStoredSession, readStoredUser } from './storedSession'
import { authStore, useAuth } from './useAuth'

/**
 * Who is at this device. `unknown`: a session may be there that the backend has not confirmed, so nobody can say whose
 * coins and gifts are meant; whatever sells, books or grants waits until it is known. `expectedId` is the account whose
 * session the device keeps: names and photos are shown as its own, and matches played meanwhile are put aside for it.
 */
export type WhoPlays =
  | { readonly kind: 'unknown'; readonly expectedId: string | null }
  | { readonly kind: 'guest' }
  | { readonly kind: 'member'; readonly userId: string }

const GUEST: WhoPlays = { kind: 'guest' }

function kindOf({ status, user }: Pick<AuthSnapshot, 'status' | 'user'>): WhoPlays['kind'] {
  if (status === 'authenticated' && user) return 'member'
  if (status === 'loading') return 'unknown'
  // No answer is not "nobody": the session may still be renewed.
  if (status === 'timeout' || status === 'error') return hasStoredSession() ? 'unknown' : 'guest'
  return 'guest'
}

function whoIs(kind: WhoPlays['kind'], userId = ''): WhoPlays {
  if (kind === 'member') return { kind, userId }
  return kind === 'guest' ? GUEST : { kind, expectedId: readStoredUser()?.id ?? null }
}

/** Who plays at this moment, for what works outside of a screen. */
export function whoPlays(): WhoPlays {
  const auth = authStore.getSnapshot()
  return whoIs(kindOf(auth), auth.user?.id)
}

/** Ends when it is known who plays: for what has to be booked for somebody. */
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

/** The same object as long as the same person plays. */
export function useWhoPlays(): WhoPlays {
  const auth = useAuth()
  const kind = kindOf(auth)
  const userId = auth.user?.id
  return useMemo(() => whoIs(kind, userId), [kind, userId])
}

/** The account whose name and photo are shown; null for a guest. */
export function useShownUser(): AuthUser | null {
  const { user } = useAuth()
  const who = useWhoPlays()
  return useMemo(() => (who.kind === 'guest' ? null : who.kind === 'member' ? user : readStoredUser()), [who, user])
}

/** Who can be sold or granted something by the backend. Null may be a guest or not known yet: never take it for either. */
export const memberId = (who: WhoPlays): string | null => (who.kind === 'member' ? who.userId : null)

/** Whose name, photo and matches these are: also an account that is only expected. */
export const ownerId = (who: WhoPlays): string | null => (who.kind === 'unknown' ? who.expectedId : memberId(who))
