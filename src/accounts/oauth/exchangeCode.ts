/*
 * Finishes a sign-in by redeeming the provider's code and then checking that a session really
 * exists. Each outcome is logged, and failures come back as text instead of being thrown, so
 * callers need only test for undefined.
 */
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { redeemCode } from '../redirect/redeemCode'
import type { OAuthDiagInfo } from './oauthDiagLog'

export type ExchangeClient = {
  auth: {
    exchangeCodeForSession(code: string): Promise<{ error: { message: string } | null }>
    /**
     * Optional, so a client without it skips the check after the exchange and counts as signed in.
     */
    getSession?(): Promise<{ data: { session: unknown } }>
  }
}

/**
 * Exchanges a code from a sign-in provider for a session. Returns undefined on success, otherwise the reason for the
 * failure.
 */
export async function exchangeCode(
  code: string,
  client: ExchangeClient | null | undefined,
  log: (name: string, info?: OAuthDiagInfo) => void,
): Promise<string | undefined> {
  if (!client) {
    log('native.oauth.exchange_error', { reason: 'client_unavailable' })
    return 'Sign-in could not finish: the backend client is unavailable.'
  }
  log('native.oauth.exchange_start')
  try {
    const error = await redeemCode(client.auth, code)
    if (error) {
      log('native.oauth.exchange_error', { reason: error.message || 'exchange_returned_error' })
      // `||` also replaces an empty message, so a failure does not return an empty string that
      // looks like success.
      return error.message || 'Sign-in could not finish.'
    }
  } catch (thrown) {
    log('native.oauth.exchange_error', { reason: thrownMessage(thrown, 'exchange_threw') })
    return thrownMessage(thrown, 'Sign-in could not finish.')
  }
  log('native.oauth.exchange_success')
  if (!client.auth.getSession) {
    log('auth.session_verify_skipped')
    return undefined
  }
  try {
    const { data } = await client.auth.getSession()
    // The exchange can report no error and still leave no session, which counts as a failure.
    if (!data.session) {
      log('auth.session_missing_after_exchange')
      return 'Sign-in finished but no session was stored. The backend project must allow the app’s custom-scheme redirect. Please retry.'
    }
    log('auth.session_detected_after_exchange', { session_present: true })
  } catch (thrown) {
    // Only logged: the exchange has already succeeded, so a failed read does not turn the sign-in
    // into a failure.
    log('auth.session_verify_threw', { reason: thrownMessage(thrown, 'session_read_failed') })
  }
  return undefined
}
