import { openPlayerShelf, playerKey } from '../../shell/storage/playerShelves'
import { readText, removeText, writeText } from '../../shell/storage/storage'
import { accountMark } from './accountMark'
import type { AuthUser } from './authUser'
import { hasStoredSession } from './storedSession'

/** Among the guest's records: the address that the guest makes an account for. */
const SIGN_UP_KEY = 'velmora304.signUp.v1'
/**
 * An account that signs in so soon after it was made was made here. Those of a phone exist from the moment that a code
 * is asked for.
 */
const MADE_WITHIN_MS = { email: 2 * 60_000, other: 10 * 60_000 }

/** Before accounts had records of their own here, what lies on the device was that of whoever was signed in. */
let wasSignedIn = hasStoredSession()

const markOf = (email: string) => accountMark(email.trim().toLowerCase())

export const noteSignUp = (email: string): void => void writeText(playerKey(SIGN_UP_KEY), markOf(email))
export const forgetSignUp = (): void => void removeText(playerKey(SIGN_UP_KEY))

/** Whether the account was just made on this device; then it takes over what the guest has here. */
function isMadeByGuest({ email, created_at, last_sign_in_at, app_metadata }: AuthUser): boolean {
  if (email && readText(playerKey(SIGN_UP_KEY)) === markOf(email)) return true
  const limit = MADE_WITHIN_MS[app_metadata?.provider === 'email' ? 'email' : 'other']
  return Date.parse(last_sign_in_at ?? '') - Date.parse(created_at ?? '') < limit
}

/** The device's records are from now on those of this account, or of the guest. */
export function openRecordsOf(user: AuthUser | null): void {
  openPlayerShelf(user && accountMark(user.id), user !== null && (wasSignedIn || isMadeByGuest(user)))
  wasSignedIn = false
}
