import { removeText } from '../../shell/storage/storage'

/** Whether somebody was signed in when this device's page was last closed. */
export function hasStoredSession(): boolean {
  try {
    return Object.keys(localStorage).some((key) => /^sb-.+-auth-token$/.test(key))
  } catch {
    return false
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
