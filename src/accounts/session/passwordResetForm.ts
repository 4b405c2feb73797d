import { type AuthRecord, updateAuth } from './authRecord'
import { readPasswordReset, savePasswordReset } from './passwordReset'

export function startChoosingPassword(auth: AuthRecord) {
  savePasswordReset('open')
  updateAuth(auth, { choosingPassword: true })
}

export function endChoosingPassword(auth: AuthRecord) {
  if (readPasswordReset() === 'open') savePasswordReset('none')
  if (auth.snapshot.choosingPassword) updateAuth(auth, { choosingPassword: false })
}

/**
 * Cancels a requested password reset and closes the form for the new password. Call this when the client starts another
 * code exchange, which invalidates the link in the e-mail.
 */
export function cancelPasswordReset(auth: AuthRecord) {
  savePasswordReset('none')
  endChoosingPassword(auth)
}
