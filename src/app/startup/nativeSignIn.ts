import { installNativeOAuthCallbackHandler } from '../../accounts/oauth/nativeCallback'
import { accountNotice } from '../../accounts/session/accountNotice'
import { friendlyAuthError } from '../../accounts/session/friendlyAuthError'
import { backendOrUndefined } from '../../shell/backend/backend'
import { confirmBeforeLeaving } from '../../shell/history/leaveGuard'
import { goToPage } from '../../shell/history/pageHistory'
import { currentProduct } from '../../shell/product/product'

function dispatchAppEvent(event: string, detail: Record<string, string>) {
  try {
    window.dispatchEvent(new CustomEvent(event, { detail }))
  } catch {
    // An error in a listener must not interrupt the sign-in.
  }
}

/**
 * Completes provider sign-ins in the phone app. The provider redirects to a URL that opens the app. If the sign-in page
 * is still open, it shows the next page itself; otherwise, the lobby opens.
 */
export function listenForNativeSignIns() {
  let isSignInPageOpen = false
  return installNativeOAuthCallbackHandler({
    getClient() {
      isSignInPageOpen = window.location.pathname === currentProduct().routes.signIn
      return backendOrUndefined()
    },
    onSuccess() {
      dispatchAppEvent('velmora304:oauth-status', { status: 'exchange_success' })
      const { lobby } = currentProduct().routes
      if (!isSignInPageOpen && !confirmBeforeLeaving(lobby)) goToPage(lobby)
    },
    onError(reason) {
      dispatchAppEvent('velmora304:oauth-status', { status: 'exchange_error', reason })
      dispatchAppEvent('velmora304:oauth-error', { reason })
      accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(reason, 'oauth') })
    },
  })
}
