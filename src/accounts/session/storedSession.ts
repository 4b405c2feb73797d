import { readText, removeText } from '../../shell/storage/storage'
import type { AuthUser } from './authUser'

/** Where the backend client keeps the session; its helper entries have longer names. */
const storedKey = () => Object.keys(localStorage).find((key) => /^sb-.+-auth-token$/.test(key))

/** Whether somebody was signed in when this device's page was last closed. */
export function hasStoredSession(): boolean {
  try {
    return storedKey() !== undefined
  } catch {
    return false
  }
}

/** Who that was. Until the backend has renewed the session, they are the one who plays. */
export function readStoredUser(): AuthUser | null {
  try {
    const user = JSON.parse(readText(storedKey() ?? '') ?? 'null')?.user
    return typeof user?.id === 'string' ? user : null
  } catch {
    return null
  }
}

/** Deletes the session that the backend client keeps on this device; the client itself does so only with the server's consent. */
export function forgetStoredSession() {
  try {
    for (const key of Object.keys(localStorage)) if (/^sb-.+-auth-token/.test(key)) removeText(key)
  } catch {
    // a browser without storage keeps no session either
  }
}

/** What the pages of this tab keep for one another, such as the last match, belongs to the player who leaves. */
export function forgetTabRecords() {
  try {
    sessionStorage.clear()
  } catch {
    // nothing was kept
  }
}
