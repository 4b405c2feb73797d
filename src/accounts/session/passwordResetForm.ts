/*
 * Keeps the stored entry, which outlasts a reload, in step with the store's `choosingPassword`,
 * which the running page reads.
 */
import type { AuthRecord } from './authRecord'
import { saveChoosingPassword } from './passwordReset'

export function startChoosingPassword(auth: AuthRecord) {
  saveChoosingPassword(true)
  auth.store.patch({ choosingPassword: true })
}

export function endChoosingPassword(auth: AuthRecord) {
  saveChoosingPassword(false)
  if (auth.snapshot.choosingPassword) auth.store.patch({ choosingPassword: false })
}
