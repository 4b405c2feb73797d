import { openPlayerShelf, playerKey } from '../../shell/storage/playerShelves'
import { readText, removeText, writeText } from '../../shell/storage/storage'
import { accountMark } from './accountMark'
import type { AuthUser } from './authUser'

/** Among the guest's records: the address that the guest makes an account for. */
const SIGN_UP_KEY = 'velmora304.signUp.v1'
/** As long as a code to a phone is good: such an account exists from the moment that it is asked for. */
const FIRST_SIGN_IN_WITHIN_MS = 10 * 60_000

const markOf = (email: string) => accountMark(email.trim().toLowerCase())

export const noteSignUp = (email: string): void => void writeText(playerKey(SIGN_UP_KEY), markOf(email))
export const forgetSignUp = (): void => void removeText(playerKey(SIGN_UP_KEY))

/** Whether the account was just made on this device; then it takes over what the guest has here. */
function isMadeByGuest({ email, created_at, last_sign_in_at, app_metadata }: AuthUser): boolean {
  if (email && readText(playerKey(SIGN_UP_KEY)) === markOf(email)) return true
  // A password is asked for by a sign-up of its own. A provider or a phone makes the account along with the sign-in.
  if (!app_metadata?.provider || app_metadata.provider === 'email') return false
  return Date.parse(last_sign_in_at ?? '') - Date.parse(created_at ?? '') < FIRST_SIGN_IN_WITHIN_MS
}

/** The device's records are from now on those of this account, or of the guest. */
export function openRecordsOf(user: AuthUser | null): void {
  openPlayerShelf(user && accountMark(user.id), user !== null && isMadeByGuest(user))
}
