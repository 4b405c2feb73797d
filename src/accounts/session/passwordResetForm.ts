import { type AuthRecord, updateAuth } from './authRecord'
import { saveChoosingPassword } from './passwordReset'

export function startChoosingPassword(auth: AuthRecord) {
  saveChoosingPassword(true)
  updateAuth(auth, { choosingPassword: true })
}

export function endChoosingPassword(auth: AuthRecord) {
  saveChoosingPassword(false)
  if (auth.snapshot.choosingPassword) updateAuth(auth, { choosingPassword: false })
}
