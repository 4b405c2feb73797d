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

/** Call this when the client starts another code exchange, which invalidates a pending password reset link. */
export function cancelPasswordReset(auth: AuthRecord) {
  savePasswordReset('none')
  endChoosingPassword(auth)
}
