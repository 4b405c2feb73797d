import { createElement } from 'react'
import { backendOrUndefined } from '../../shell/backend/backend'
import { withTimeout } from '../../shell/backend/withTimeout'
import { currentProduct } from '../../shell/product/product'
import { AccountSwitchDialog } from './AccountSwitchDialog'
import { accountNotice } from './accountNotice'
import { accountSwitchQuestion } from './accountSwitch'
import { openEmailLink } from './emailLink'
import { friendlyAuthError } from './friendlyAuthError'
import { AUTH_SESSION_TIMEOUT_MS } from './sessionUpdates'
import { endSignInRedirect, readSignInRedirect } from './signInRedirect'

/**
 * Completes the sign-in with which the page was opened. The application starts when the returned promise resolves, or
 * after a timeout.
 */
export async function completeRedirectSignIn(): Promise<void> {
  const redirect = readSignInRedirect()
  const client = redirect && backendOrUndefined()
  if (!client) return
  if (redirect.kind === 'session') {
    const newUser = await openEmailLink(redirect.session.access_token)
    if (newUser) accountSwitchQuestion.write(createElement(AccountSwitchDialog, { newUser }))
    return
  }
  if (redirect.kind === 'code') {
    const exchange = client.auth.exchangeCodeForSession(redirect.code).then(({ error }) => !error)
    if (await withTimeout(AUTH_SESSION_TIMEOUT_MS, exchange).catch(() => false)) return endSignInRedirect()
  }
  // The sign-in page shows its own message.
  if (window.location.pathname === currentProduct().routes.signIn) return
  endSignInRedirect()
  const reason = redirect.kind === 'error' ? redirect.reason : ''
  accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(reason, 'oauth') })
}
