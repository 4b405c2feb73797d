import { getBackendClient, isBackendConfigured } from '../../shell/backend/backend'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from '../session/accountNotice'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { readStoredSession, readStoredUser } from '../session/storedSession'
import { openEmailLink, showExpired } from './emailLink'
import { pendingSignIn } from './pendingSignIn'
import { redeemCode } from './redeemCode'
import { isTemporaryError, LOST_CONNECTION } from './sendTwice'

const CONFIRMED_TEXT =
  'Your email is confirmed. Sign in here with your password, or press “Forgot password?” to choose a new one.'

/** Carries out the sign-in with which the page was opened. */
export async function runPendingSignIn(): Promise<void> {
  const signIn = pendingSignIn.read()
  if (signIn.kind !== 'opening') return
  if (!isBackendConfigured()) return pendingSignIn.end()
  const { link } = signIn
  if (link.kind === 'token' || link.kind === 'session') return openEmailLink(link)
  if (link.kind === 'refused') return link.isFromEmail ? showExpired() : showProviderError(link.reason)
  if (link.kind === 'confirmed') return pendingSignIn.write({ kind: 'failed', message: { info: CONFIRMED_TEXT } })
  await openCode(link.code)
}

async function openCode(code: string): Promise<void> {
  const previousUser = readStoredUser()
  const error = await redeemCode(getBackendClient().auth, code).catch(() => LOST_CONNECTION)
  const session = readStoredSession()
  const hasOtherTabSignedIn = session !== null && session.user.id !== previousUser?.id
  if (!error || hasOtherTabSignedIn) return pendingSignIn.end()
  showProviderError(isTemporaryError(error) ? LOST_CONNECTION.message : error.message)
}

/** The player may have opened the sign-in page in the meantime, which has its own messages. */
function showProviderError(reason: string) {
  const text = friendlyAuthError(reason, 'oauth')
  if (window.location.pathname === currentProduct().routes.signIn)
    return pendingSignIn.write({ kind: 'failed', message: { error: text } })
  pendingSignIn.end()
  accountNotice.show({ kind: 'sign-in-failed', text })
}
