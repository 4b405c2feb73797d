import { useMemo } from 'react'
import type { AuthSnapshot } from './authStore'
import { hasStoredSession } from './forgetStoredSession'
import { authStore, useAuth } from './useAuth'

/**
 * Who is at this device. `unknown`: the device keeps a session that the backend has not confirmed yet, so nobody can say
 * whose coins, records and gifts are meant; whatever sells, books or grants waits until it is known.
 */
export type WhoPlays =
  { readonly kind: 'unknown' } | { readonly kind: 'guest' } | { readonly kind: 'member'; readonly userId: string }

const UNKNOWN: WhoPlays = { kind: 'unknown' }
const GUEST: WhoPlays = { kind: 'guest' }

function kindOf({ status, user }: Pick<AuthSnapshot, 'status' | 'user'>): WhoPlays['kind'] {
  if (status === 'authenticated' && user) return 'member'
  if (status === 'loading') return 'unknown'
  // No answer is not "nobody": the session may still be renewed.
  if (status === 'timeout' || status === 'error') return hasStoredSession() ? 'unknown' : 'guest'
  return 'guest'
}

const whoIs = (kind: WhoPlays['kind'], userId = ''): WhoPlays =>
  kind === 'member' ? { kind, userId } : kind === 'guest' ? GUEST : UNKNOWN

/** At this moment, for what works outside of a screen. */
export function whoPlays(): WhoPlays {
  const auth = authStore.getSnapshot()
  return whoIs(kindOf(auth), auth.user?.id)
}

/** The same object as long as the same person plays. */
export function useWhoPlays(): WhoPlays {
  const auth = useAuth()
  const kind = kindOf(auth)
  const userId = auth.user?.id
  return useMemo(() => whoIs(kind, userId), [kind, userId])
}

/** For what only an account has: null says nothing about whether a guest plays. */
export const accountOf = (who: WhoPlays): string | null => (who.kind === 'member' ? who.userId : null)
