import { openPlayerShelf } from '../../shell/storage/playerShelves'
import { accountMark } from './accountMark'
import type { AuthUser } from './authUser'
import { isMadeByGuest } from './signUp'
import { hasStoredSession } from './storedSession'

/** Before accounts had records of their own here, what lies on the device was that of whoever was signed in. */
let wasSignedIn = hasStoredSession()

/** The device's records are from now on those of this account, or of the guest. */
export function openRecordsOf(user: AuthUser | null): void {
  openPlayerShelf(user && accountMark(user.id), user !== null && (wasSignedIn || isMadeByGuest(user)))
  wasSignedIn = false
}
