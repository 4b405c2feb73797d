import { readText, removeText } from '../../shell/storage/storage'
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

/** Returns the user of the stored session, who is the expected player until the backend has confirmed the session. */
export function readStoredUser(): AuthUser | null {
  try {
    const user = JSON.parse(readText(storedKey() ?? '') ?? 'null')?.user
    return typeof user?.id === 'string' ? user : null
  } catch {
    return null
  }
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
