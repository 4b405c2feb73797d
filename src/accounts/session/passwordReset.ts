import { readText, removeText, writeText } from '../../shell/storage/storage'

/**
 * Storage key that marks a requested password reset. A password reset link signs the player in, but the new session
 * does not show that a reset was requested. The link works only in the browser that requested it, and only until the
 * next sign-in attempt.
 */
const KEY = 'velmora304.passwordReset.v1'

export type PasswordReset = 'none' | 'asked' | 'open'

export function readPasswordReset(): PasswordReset {
  const stored = readText(KEY)
  return stored === 'asked' || stored === 'open' ? stored : 'none'
}

export function savePasswordReset(reset: PasswordReset) {
  if (reset === 'none') removeText(KEY)
  else writeText(KEY, reset)
}
