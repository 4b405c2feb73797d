/*
 * Asks the auth client for a provider's authorize URL and opens it outside the app's own page.
 * Each stage is logged, and failures come back as a result with a reason instead of an exception.
 * The session is not created here: the response arrives later as a URL that opens the app, and the
 * native callback handler completes the sign-in.
 */
import { thrownMessage } from '../../shell/texts/thrownMessage'
import type { AuthClient, AuthProviderId, AuthResult } from '../session/authClient'
import { ACCOUNT_CHOICE } from './accountChoice'
import { launchOAuthAuthorizeUrl } from './launchOAuth'
import { logOAuthDiag, urlShape } from './oauthDiagLog'
import { nativeCallbackWebUrl } from './redirectUrls'

/**
 * Records the parts of the URL that help to explain a wrong redirect, without the full URL. A URL
 * that cannot be parsed is only logged, so the sign-in still goes on.
 */
function logAuthorizeUrlShape(authorizeUrl: string, returnUrl: string) {
  const name = 'native.oauth.authorize_url_shape'
  try {
    const { hostname, pathname, searchParams } = new URL(authorizeUrl)
    const redirectTo = searchParams.get('redirect_to')
    logOAuthDiag(name, {
      authorize_host: hostname,
      authorize_path: pathname,
      provider: searchParams.get('provider'),
      redirect_to_shape: redirectTo === null ? null : urlShape(redirectTo),
      redirect_to_matches_expected: redirectTo === returnUrl,
      skip_http_redirect: searchParams.get('skip_http_redirect'),
      has_code_challenge: searchParams.has('code_challenge'),
    })
  } catch {
    logOAuthDiag(name, { parse_failed: true })
  }
}

/**
 * Starts a provider sign-in in the phone app by opening the provider's page. The provider later redirects to
 * `NativeOAuthBridgePage`, which passes the response on to the app. A successful result means only that the provider's
 * page is open.
 */
export async function startNativeSignIn(client: AuthClient, provider: AuthProviderId): Promise<AuthResult> {
  const failed = (reason: string): AuthResult => ({ ok: false, reason })
  logOAuthDiag('native.oauth.start', { provider })
  const returnUrl = nativeCallbackWebUrl()
  try {
    // With "skipBrowserRedirect" the client returns the URL instead of navigating to it, which the
    // launch below relies on.
    const { data, error } = await client.signInWithOAuth({
      provider,
      options: { redirectTo: returnUrl, skipBrowserRedirect: true, queryParams: ACCOUNT_CHOICE },
    })
    // An error may have an empty message, so "||" supplies a short code for the log and a readable
    // sentence for the player.
    if (error) {
      logOAuthDiag('native.oauth.url_create_error', { reason: error.message || 'signInWithOAuth_error' })
      return failed(error.message || 'Sign-in could not start.')
    }
    // A response without an error can still lack a URL, and there would be nothing to open.
    if (!data?.url) {
      logOAuthDiag('native.oauth.url_create_error', { reason: 'no_oauth_url' })
      return failed('Sign-in could not start (no OAuth URL).')
    }
    logAuthorizeUrlShape(data.url, returnUrl)
    logOAuthDiag('native.oauth.return_bridge_redirect_used', { bridge_shape: urlShape(returnUrl) })
    logOAuthDiag('native.oauth.url_created')
    const launch = await launchOAuthAuthorizeUrl(data.url)
    return launch.ok ? { ok: true, value: undefined } : failed(launch.reason || 'Sign-in could not open the browser.')
  } catch (thrown) {
    logOAuthDiag('native.oauth.browser_open_error', { reason: thrownMessage(thrown, 'browser_open_threw') })
    return failed(thrownMessage(thrown, 'Sign-in could not start.'))
  }
}
