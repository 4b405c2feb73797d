import { endSignInRedirect, readSignInRedirect } from '../session/signInRedirect'

type EmailLinkMessage = { info: string } | { error: string }

/**
 * Returns a message if the player has opened an e-mail link that did not sign them in. Further calls return null. The
 * URL does not reveal whether the link was for confirming an e-mail address or for a new password, so the message
 * covers both.
 */
export function readEmailLinkMessage(): EmailLinkMessage | null {
  const redirect = readSignInRedirect()
  // The session of an e-mail link stays stored while a dialog asks the player whether to switch accounts.
  if (!redirect || redirect.kind === 'session') return null
  endSignInRedirect()
  if (redirect.kind === 'error')
    return {
      error:
        "That link didn't sign you in — it may have expired, or been used before. Sign in here with your password, or ask for a new link.",
    }
  return {
    info: 'If that link was to confirm your email, that is done: sign in here with your password. If it was for a new password, ask for a new link here.',
  }
}
