import { openPlayerShelf } from '../../shell/storage/playerShelves'
import { accountMark } from './accountMark'
import type { AuthUser } from './authUser'
import { isMadeByGuest } from './signUp'
import { hasStoredSession } from './storedSession'

/**
 * Versions without namespaces stored the records of the signed-in player without a key suffix. That player keeps them.
 */
let wasSignedIn = hasStoredSession()

/** Switches the device's records to those of the account, or of the guest for null. */
export function openRecordsOf(user: AuthUser | null): void {
  openPlayerShelf(user && accountMark(user.id), user !== null && (wasSignedIn || isMadeByGuest(user)))
  wasSignedIn = false
}
