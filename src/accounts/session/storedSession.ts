import { readSessionText } from '../../shell/backend/clientStorage'
import type { AuthSession } from './authClient'
import type { AuthUser } from './authUser'

/** Returns whether the device has a stored session. */
export const hasStoredSession = (): boolean => readSessionText() !== null

export type StoredSession = AuthSession & { refresh_token: string }

/** Returns the stored session, which the backend may not have confirmed yet. */
export function readStoredSession(): StoredSession | null {
  try {
    const session = JSON.parse(readSessionText() ?? 'null')
    return typeof session?.user?.id === 'string' ? session : null
  } catch {
    return null
  }
}

/** Returns the user of the stored session, who is the expected player until the backend has confirmed the session. */
export const readStoredUser = (): AuthUser | null => readStoredSession()?.user ?? null

/**
 * Resolves when this tab can read a session that another tab has announced, or that there is none any more. Browsers
 * deliver the announcement up to 0.1 s earlier, and the backend client would still send requests without the session.
 * Returns null if there is nothing to wait for. Never resolves if the browser cannot store the session: only the other
 * tab can use it then.
 */
export function whenStored(session: AuthSession | null): Promise<void> | null {
  const isStored = () => readStoredSession()?.access_token === session?.access_token
  if (isStored()) return null
  return new Promise((resolve) => {
    const check = () => {
      if (!isStored()) return
      window.removeEventListener('storage', check)
      resolve()
    }
    window.addEventListener('storage', check)
    // Some browsers send no `storage` event.
    setTimeout(check, 1000)
  })
}

/**
 * Deletes records that pages of this tab pass to each other, such as the last match, because they belong to the player
 * who signs out.
 */
export function forgetTabRecords() {
  try {
    sessionStorage.clear()
  } catch {
    // Without storage there are no records.
  }
}
