import { switchStorageNamespace } from '../../shell/storage/storageNamespaces'
import type { AuthUser } from './authUser'
import { hashAccountId } from './hashAccountId'
import { isCreatedByGuest } from './signUp'
import { hasStoredSession } from './storedSession'

/**
 * True if a player was signed in when the page was opened. That player's account then takes over the records under the
 * guest's storage keys, because earlier versions stored the player's records there.
 */
let wasSignedIn = hasStoredSession()

/** Switches the device's records to those of the account, or of the guest for null. */
export function switchPlayerRecords(user: AuthUser | null): void {
  switchStorageNamespace(user && hashAccountId(user.id), user !== null && (wasSignedIn || isCreatedByGuest(user)))
  wasSignedIn = false
}
