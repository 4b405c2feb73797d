import { consumeSignInRedirect } from '../session/signInRedirect'

type EmailLinkMessage = { info: string } | { error: string }

/**
 * Returns a message, once, if the player has opened an e-mail link that did not sign them in. If the URL contains an
 * unused code, the backend has already confirmed the e-mail address. The code does not reveal whether the link
 * confirmed an e-mail address or reset a password, so the message covers both.
 */
export function readEmailLinkMessage(): EmailLinkMessage | null {
  const result = consumeSignInRedirect()
  if (!result) return null
  if (result.kind === 'error')
    return {
      error:
        "That link didn't sign you in — it may have expired, or been used before. Sign in here with your password, or ask for a new link.",
    }
  return {
    info: 'If that link was to confirm your email, that is done: sign in here with your password. If it was for a new password, ask for a new link here.',
  }
}
