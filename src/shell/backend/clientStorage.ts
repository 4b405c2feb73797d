import { readText, removeText, writeText } from '../storage/storage'

/** Texts that the browser did not store, because its storage is blocked or full. They last until the page is closed. */
const unstoredTexts = new Map<string, string>()

/** Storage in which the backend client keeps the session. */
export const clientStorage = {
  getItem(key: string): string | null {
    const storedText = readText(key)
    // Another tab has stored a newer text.
    if (storedText !== null) unstoredTexts.delete(key)
    return storedText ?? unstoredTexts.get(key) ?? null
  },
  setItem(key: string, text: string): void {
    if (writeText(key, text)) return
    // If there is no room for a renewed session, the previous one must not be used again.
    removeText(key)
    unstoredTexts.set(key, text)
  },
  removeItem(key: string): void {
    removeText(key)
    unstoredTexts.delete(key)
  },
}

/** Returns the storage keys of everything that the client has stored. */
export function clientKeys(): string[] {
  const keys = [...unstoredTexts.keys()]
  try {
    keys.push(...Object.keys(localStorage))
  } catch {
    // Storage is blocked.
  }
  return keys.filter((key) => /^sb-.+-auth-token/.test(key))
}

/** Returns the session as JSON, or null if nobody is signed in on this device. */
export function readSessionText(): string | null {
  // The client's other keys are longer.
  const key = clientKeys().find((key) => key.endsWith('-auth-token'))
  return key === undefined ? null : clientStorage.getItem(key)
}

/** The session that the player has ended last on this page. */
let endedText = ''

let sessionEnd = new AbortController()

/** Returns a signal that is aborted when the player signs out. */
export const sessionEndSignal = (): AbortSignal => sessionEnd.signal

/** Deletes the session on this device. The client itself does so only after a response from the backend. */
export function deleteSession(): void {
  endedText = readSessionText() ?? endedText
  for (const key of clientKeys()) clientStorage.removeItem(key)
  sessionEnd.abort()
  sessionEnd = new AbortController()
}

/** Returns whether a session belongs to the player of this page, who has neither signed out nor signed in again since. */
export function isCurrentSession(refreshToken: string): boolean {
  const quotedToken = JSON.stringify(refreshToken)
  // The client deletes the stored session itself when the backend refuses a request. The player has not signed out then.
  const presentText = readSessionText() ?? quotedToken
  return presentText.includes(quotedToken) && !endedText.includes(quotedToken)
}

type SessionClient = {
  getSession(): Promise<unknown>
  signOut(options: { scope: 'local' }): Promise<unknown>
}

/**
 * Ends the session on this device without waiting for the backend. The client's own sign-out first waits for the renewal
 * of an expired token, and would then end the session of the next player.
 */
export async function endLocalSession(client: SessionClient): Promise<void> {
  deleteSession()
  // Without a session, the client sends no request, and only informs its listeners and the other tabs.
  await client.getSession()
  if (readSessionText() === null) await client.signOut({ scope: 'local' })
}
