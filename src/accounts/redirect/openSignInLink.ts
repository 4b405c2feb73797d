import { getBackendClient, isBackendConfigured } from '../../shell/backend/backend'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from '../session/accountNotice'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { readStoredSession, readStoredUser } from '../session/storedSession'
import { openEmailLink, showExpired } from './emailLink'
import { redeemCode } from './redeemCode'
import { isTemporaryError } from './sendTwice'
import type { SignInLink } from './signInLink'
import { signInRedirect } from './signInRedirect'

const LOST_CONNECTION = { message: 'Failed to fetch', status: 0 }

/** A code in the URL does not reveal whether the link was for confirming an e-mail address or for a new password. */
const CONFIRMED_TEXT =
  'If that link was to confirm your email, that is done: sign in here with your password. If it is refused, or if the link was for a new password, ask for a new link here.'

/** Carries out the sign-in with which the page was opened. */
export async function openSignInLink(): Promise<void> {
  const redirect = signInRedirect.read()
  if (redirect.kind !== 'opening') return
  if (!isBackendConfigured()) return signInRedirect.end()
  const { link } = redirect
  if (link.kind === 'token' || link.kind === 'session') return openEmailLink(link)
  if (link.kind === 'refused') return link.isFromEmail ? showExpired() : showProviderError(link.reason)
  await openCode(link)
}

async function openCode({ kind, code }: Extract<SignInLink, { code: string }>): Promise<void> {
  const previousUser = readStoredUser()
  const error = await redeemCode(getBackendClient().auth, code).catch(() => LOST_CONNECTION)
  const session = readStoredSession()
  if (!error && session && kind === 'confirmation')
    return openEmailLink({ kind: 'session', purpose: 'confirmation', session })
  const hasOtherTabSignedIn = session !== null && session.user.id !== previousUser?.id
  if (!error || hasOtherTabSignedIn) return signInRedirect.end()
  if (kind === 'confirmation') signInRedirect.write({ kind: 'failed', message: { info: CONFIRMED_TEXT } })
  else showProviderError(isTemporaryError(error) ? LOST_CONNECTION.message : error.message)
}

/** The player may have opened the sign-in page in the meantime, which has its own messages. */
function showProviderError(reason: string) {
  const text = friendlyAuthError(reason, 'oauth')
  if (window.location.pathname === currentProduct().routes.signIn)
    return signInRedirect.write({ kind: 'failed', message: { error: text } })
  signInRedirect.end()
  accountNotice.show({ kind: 'sign-in-failed', text })
}
