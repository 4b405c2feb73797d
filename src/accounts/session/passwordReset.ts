import { readText, removeText, writeText } from '../../shell/storage/storage'

/**
 * Storage key for a requested password reset. After a reset link has signed the player in, only this entry shows that
 * the player wants to set a new password. The link works only in the browser that requested it, and only until the next
 * sign-in attempt.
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
