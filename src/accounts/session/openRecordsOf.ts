import { openPlayerShelf } from '../../shell/storage/playerShelves'
import { accountMark } from './accountMark'
import type { AuthUser } from './authUser'
import { isMadeByGuest } from './signUp'
import { hasStoredSession } from './storedSession'

/**
 * True if a player was signed in when the page was opened. Earlier versions stored that player's records under the keys
 * that guests use now, so the player's account takes them over.
 */
let wasSignedIn = hasStoredSession()

/** Switches the device's records to those of the account, or of the guest for null. */
export function openRecordsOf(user: AuthUser | null): void {
  openPlayerShelf(user && accountMark(user.id), user !== null && (wasSignedIn || isMadeByGuest(user)))
  wasSignedIn = false
}
