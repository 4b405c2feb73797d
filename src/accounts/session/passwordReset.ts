import { readText, removeText, writeText } from '../../shell/storage/storage'

/**
 * Storage key of the form for a new password. After the link in an e-mail has signed the player in, only this entry
 * shows that the player wants to set a new password.
 */
const KEY = 'velmora304.passwordReset.v1'

export const isChoosingPassword = () => readText(KEY) === 'open'

export function saveChoosingPassword(isOpen: boolean) {
  if (isOpen) writeText(KEY, 'open')
  else removeText(KEY)
}
