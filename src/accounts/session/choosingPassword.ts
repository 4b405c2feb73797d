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

/** A reset link that is still under way is worth nothing once the client has begun another exchange. */
export function forgetPasswordReset(auth: AuthRecord) {
  notePasswordReset('none')
  endChoosingPassword(auth)
}
