import { requestAccounts } from './requestAccounts'

/** Hosted backends respond after the mail server has accepted the e-mail. */
const TIMEOUT_MS = 15_000

/**
 * Requests an e-mail with a link for a new password. The backend client would request a link that works only in this
 * browser, but e-mails are often opened in another one.
 */
export async function sendRecoveryEmail(email: string, redirectTo: string): Promise<void> {
  const path = `recover?redirect_to=${encodeURIComponent(redirectTo)}`
  const { error } = await requestAccounts(path, { body: { email }, timeoutMs: TIMEOUT_MS })
  if (error) throw new Error(`${error.status} ${error.message}`)
}
