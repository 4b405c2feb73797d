import { removeText } from '../../shell/storage'

/** Deletes the session that the backend client keeps on this device; the client itself does so only with the server's consent. */
export function forgetStoredSession() {
  try {
    for (const key of Object.keys(localStorage)) if (/^sb-.+-auth-token/.test(key)) removeText(key)
  } catch {
    // a browser without storage keeps no session either
  }
}
