import { readText, removeText, writeText } from '../../shell/storage/storage'

/**
 * A reset link signs the player in, and the session does not tell that it came from one. But its code is good only in
 * the browser that asked for the link, and only until another link or provider is asked for: so the browser remembers.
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
