import { type AuthRecord, updateAuth } from './authRecord'
import { notePasswordReset, readPasswordReset } from './passwordReset'

export function startChoosingPassword(auth: AuthRecord) {
  notePasswordReset('open')
  updateAuth(auth, { choosingPassword: true })
}

export function endChoosingPassword(auth: AuthRecord) {
  if (readPasswordReset() === 'open') notePasswordReset('none')
  if (auth.snapshot.choosingPassword) updateAuth(auth, { choosingPassword: false })
}

/** Call this when the client starts another code exchange, which invalidates a pending password reset link. */
export function forgetPasswordReset(auth: AuthRecord) {
  notePasswordReset('none')
  endChoosingPassword(auth)
}
