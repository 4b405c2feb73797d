import { readText, removeText, tryReadText } from '../../shell/storage/storage'
import type { AuthSession } from './authClient'
import type { AuthUser } from './authUser'

/**
 * Returns the storage key of the backend client's session. The pattern excludes the client's other keys, which are
 * longer.
 */
const storedKey = () => Object.keys(localStorage).find((key) => /^sb-.+-auth-token$/.test(key))

/** Returns whether the device has a stored session. */
export function hasStoredSession(): boolean {
  try {
    return storedKey() !== undefined
  } catch {
    return false
  }
}

type StoredSession = AuthSession & { refresh_token: string }

/** Returns the stored session, which the backend may not have confirmed yet. */
export function readStoredSession(): StoredSession | null {
  try {
    const session = JSON.parse(readText(storedKey() ?? '') ?? 'null')
    return typeof session?.user?.id === 'string' ? session : null
  } catch {
    return null
  }
}

/** Returns the user of the stored session, who is the expected player until the backend has confirmed the session. */
export const readStoredUser = (): AuthUser | null => readStoredSession()?.user ?? null

/** Time after which a session that another tab has announced is used in any case. */
const STORAGE_TIMEOUT_MS = 1000

/**
 * Resolves when this tab can read a session that another tab has announced, or that there is none any more. Browsers
 * deliver the announcement up to 0.1 s earlier, and the backend client would still send requests without the session.
 * Returns null if there is nothing to wait for.
 */
export function whenStored(session: AuthSession | null): Promise<void> | null {
  const isStored = () => readStoredSession()?.access_token === session?.access_token
  if (isStored() || tryReadText('') === undefined) return null
  return new Promise((resolve) => {
    const finish = () => {
      clearTimeout(timer)
      window.removeEventListener('storage', check)
      resolve()
    }
    const check = () => isStored() && finish()
    const timer = setTimeout(finish, STORAGE_TIMEOUT_MS)
    window.addEventListener('storage', check)
  })
}

/** Deletes the stored session. The backend client itself does so only after a response from the server. */
export function forgetStoredSession() {
  try {
    for (const key of Object.keys(localStorage)) if (/^sb-.+-auth-token/.test(key)) removeText(key)
  } catch {
    // Without storage there is no stored session.
  }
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
