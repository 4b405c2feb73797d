import { resolveBackendConfig } from '../../shell/backend/backendConfig'

/**
 * Requests an e-mail with a link for a new password. The backend client would request a link that works only in this
 * browser, but e-mails are often opened in another one.
 */
export async function sendRecoveryEmail(email: string, redirectTo: string): Promise<void> {
  const { url, anonKey } = resolveBackendConfig()
  const response = await fetch(`${url}/auth/v1/recover?redirect_to=${encodeURIComponent(redirectTo)}`, {
    method: 'POST',
    headers: { apikey: anonKey, 'content-type': 'application/json' },
    body: JSON.stringify({ email }),
  })
  if (response.ok) return
  const { msg } = await response.json().catch(() => ({ msg: '' }))
  throw new Error(`${response.status} ${msg}`)
}
