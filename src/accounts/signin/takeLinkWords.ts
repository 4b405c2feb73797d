import { takeSignInAnswer } from '../session/signInAnswer'

type LinkWords = { info: string } | { error: string }

/**
 * What to tell the player, once, when a link from an e-mail signed nobody in. One that still brings its code has
 * confirmed the address on the way here; whether it was for that or for a new password, it does not tell.
 */
export function takeLinkWords(): LinkWords | null {
  const answer = takeSignInAnswer()
  if (!answer) return null
  if (answer.kind === 'refusal')
    return {
      error:
        "That link didn't sign you in — it may have expired, or been used before. Sign in here with your password, or ask for a new link.",
    }
  return {
    info: 'If that link was to confirm your email, that is done: sign in here with your password. If it was for a new password, ask for a new link here.',
  }
}
