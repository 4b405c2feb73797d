import { pendingSignIn } from '../../accounts/redirect/pendingSignIn'
import { SIGN_IN_BRIDGE_PATH } from '../../accounts/redirect/signInParams'

/**
 * Calls `start` when the scripts of other companies may run: after a sign-in code was removed from the URL and used.
 * Browsers also keep the page's first URL in its performance entries, which scripts can read. The scripts therefore do
 * not run on this page if the first URL contains a token, which stays valid, or a code that could not be used. The
 * same applies if the player still has to decide about the account of an e-mail link.
 */
export async function startThirdPartyScripts(signIn: Promise<unknown>, start: () => void): Promise<void> {
  const firstUrl = performance.getEntriesByType('navigation')[0]?.name ?? ''
  if (/[?#&](access_token|token_hash)=/.test(firstUrl) || window.location.pathname === SIGN_IN_BRIDGE_PATH) return
  await signIn
  if (pendingSignIn.read().kind === 'none') start()
}
