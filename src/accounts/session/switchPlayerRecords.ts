import { hasStorageNamespaces, switchStorageNamespace } from '../../shell/storage/storageNamespaces'
import type { AuthUser } from './authUser'
import { hashAccountId } from './hashAccountId'
import { isCreatedByGuest } from './signUp'
import { readStoredUser } from './storedSession'

/**
 * The account that was signed in when this version was opened on the device for the first time. It takes over the
 * records under the guest's storage keys, because earlier versions stored the player's records there.
 */
let earlierPlayerId = hasStorageNamespaces() ? undefined : readStoredUser()?.id

/** Switches the device's records to those of the account, or of the guest for null. */
export function switchPlayerRecords(user: AuthUser | null): void {
  const isGuests = user !== null && (user.id === earlierPlayerId || isCreatedByGuest(user))
  switchStorageNamespace(user && hashAccountId(user.id), isGuests)
  earlierPlayerId = undefined
}
