import { installNativeOAuthCallbackHandler } from '../../accounts/oauth/nativeCallback'
import { accountNotice } from '../../accounts/session/accountNotice'
import { friendlyAuthError } from '../../accounts/session/friendlyAuthError'
import { leaveTableFor } from '../../online/table/leaveTable'
import { backendOrNothing } from '../../shell/backend/backend'
import { goToPage } from '../../shell/history/pageHistory'
import { currentProduct } from '../../shell/product/product'

function announce(event: string, detail: Record<string, string>) {
  try {
    window.dispatchEvent(new CustomEvent(event, { detail }))
  } catch {
    // An error in a listener must not interrupt the sign-in.
  }
}

/**
 * In the phone app, a sign-in provider redirects to a URL that opens the app. The handler completes the sign-in and
 * opens the lobby.
 */
export const listenForNativeSignIns = () =>
  installNativeOAuthCallbackHandler({
    getClient: backendOrNothing,
    onSuccess() {
      announce('velmora304:oauth-status', { status: 'exchange_success' })
      const { lobby } = currentProduct().routes
      if (!leaveTableFor(lobby)) goToPage(lobby)
    },
    onError(reason) {
      announce('velmora304:oauth-status', { status: 'exchange_error', reason })
      announce('velmora304:oauth-error', { reason })
      accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(reason, 'oauth') })
    },
  })
