import { getBackendClient, isBackendConfigured } from '../../shell/backend/backend'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from '../session/accountNotice'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { readStoredSession, readStoredUser } from '../session/storedSession'
import { openEmailLink, showExpired } from './emailLink'
import { pendingSignIn } from './pendingSignIn'
import { redeemCode } from './redeemCode'
import { isTemporaryError } from './sendTwice'
import type { SignInParams } from './signInParams'

const LOST_CONNECTION = { message: 'Failed to fetch', status: 0 }

/** A code in the URL does not reveal whether the link was for confirming an e-mail address or for a new password. */
const CONFIRMED_TEXT =
  'If that link was to confirm your email, that is done: sign in here with your password. If it is refused, or if the link was for a new password, ask for a new link here.'

/** Carries out the sign-in with which the page was opened. */
export async function runPendingSignIn(): Promise<void> {
  const signIn = pendingSignIn.read()
  if (signIn.kind !== 'opening') return
  if (!isBackendConfigured()) return pendingSignIn.end()
  const { link } = signIn
  if (link.kind === 'token' || link.kind === 'session') return openEmailLink(link)
  if (link.kind === 'refused') return link.isFromEmail ? showExpired() : showProviderError(link.reason)
  await openCode(link)
}

async function openCode({ kind, code }: Extract<SignInParams, { code: string }>): Promise<void> {
  const previousUser = readStoredUser()
  const error = await redeemCode(getBackendClient().auth, code).catch(() => LOST_CONNECTION)
  const session = readStoredSession()
  if (!error && session && kind === 'confirmation')
    return openEmailLink({ kind: 'session', purpose: 'confirmation', session })
  const hasOtherTabSignedIn = session !== null && session.user.id !== previousUser?.id
  if (!error || hasOtherTabSignedIn) return pendingSignIn.end()
  if (kind === 'confirmation') pendingSignIn.write({ kind: 'failed', message: { info: CONFIRMED_TEXT } })
  else showProviderError(isTemporaryError(error) ? LOST_CONNECTION.message : error.message)
}

/** The player may have opened the sign-in page in the meantime, which has its own messages. */
function showProviderError(reason: string) {
  const text = friendlyAuthError(reason, 'oauth')
  if (window.location.pathname === currentProduct().routes.signIn)
    return pendingSignIn.write({ kind: 'failed', message: { error: text } })
  pendingSignIn.end()
  accountNotice.show({ kind: 'sign-in-failed', text })
}
