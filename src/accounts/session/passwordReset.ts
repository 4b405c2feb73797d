import { readText, removeText, writeText } from '../../shell/storage/storage'

/**
 * A password reset link signs the player in, but the session does not contain this information. The link works only in
 * the browser that requested it and only until the next sign-in attempt, so the browser stores that a reset was
 * requested.
 */
const KEY = 'velmora304.passwordReset.v1'

export type PasswordReset = 'none' | 'asked' | 'open'

export function readPasswordReset(): PasswordReset {
  const stored = readText(KEY)
  return stored === 'asked' || stored === 'open' ? stored : 'none'
}

export function notePasswordReset(reset: PasswordReset) {
  if (reset === 'none') removeText(KEY)
  else writeText(KEY, reset)
}
