import { clientKeys, clientStorage } from '../../shell/backend/clientStorage'
import { readText, removeText, writeText } from '../../shell/storage/storage'
import type { AuthError } from '../session/requestAccounts'
import { sendTwice } from './sendTwice'

/**
 * When a player leaves for a sign-in provider, the backend client stores a secret, the verifier. The provider's code can
 * only be redeemed together with it. All tabs share one place for the verifier, and the client empties this place after
 * every sign-in, even a failed one. Each tab therefore keeps a copy of its own.
 */
const TAB_KEY = 'velmora304:codeVerifier'

type Verifier = { key: string; value: string }

function readSharedVerifier(): Verifier | null {
  const key = clientKeys().find((key) => key.endsWith('-code-verifier')) ?? ''
  const value = clientStorage.getItem(key)
  return value === null ? null : { key, value }
}

const shareVerifier = (verifier: Verifier | null) => verifier && clientStorage.setItem(verifier.key, verifier.value)

/** Copies the verifier of a sign-in that this tab has just started. */
export function copyCodeVerifier(): void {
  const verifier = readSharedVerifier()
  if (verifier) writeText(TAB_KEY, JSON.stringify(verifier), 'session')
}

type CodeClient = { exchangeCodeForSession(code: string): Promise<{ error: AuthError | null }> }

/**
 * Signs in with the code of a provider or an e-mail link, which works once. If the response was lost after the backend
 * had accepted the code, the second request is refused: only the backend knows the session then. Returns the error.
 */
export async function redeemCode(auth: CodeClient, code: string): Promise<AuthError | null> {
  const shared = readSharedVerifier()
  // There is no copy if the provider has returned to another tab, for example from its app.
  const own: Verifier | null = JSON.parse(readText(TAB_KEY, 'session') ?? 'null') ?? shared
  try {
    const { error } = await sendTwice(() => {
      shareVerifier(own)
      return auth.exchangeCodeForSession(code)
    })
    return error
  } finally {
    removeText(TAB_KEY, 'session')
    // The verifier of another tab, which is still at its provider.
    if (shared?.value !== own?.value) shareVerifier(shared)
  }
}
