import { readText, writeText } from '../../shell/storage/storage'
import { sendTwice } from './sendTwice'

type CodeClient = { exchangeCodeForSession(code: string): Promise<{ error: { message: string } | null }> }

/**
 * Saves the client's proof that this browser has started a sign-in. The client deletes the proof after each failed
 * attempt. Returns a function that restores it.
 */
function saveCodeVerifier(): () => void {
  try {
    const key = Object.keys(localStorage).find((key) => key.endsWith('-auth-token-code-verifier')) ?? ''
    const verifier = readText(key)
    return () => verifier !== null && writeText(key, verifier)
  } catch {
    return () => {}
  }
}

/**
 * Signs in with the code of a provider or an e-mail link, which works once. If the response was lost after the backend
 * had accepted the code, the second request is refused: only the backend knows the session then.
 */
export const redeemCode = (auth: CodeClient, code: string) =>
  sendTwice(() => auth.exchangeCodeForSession(code), saveCodeVerifier())
