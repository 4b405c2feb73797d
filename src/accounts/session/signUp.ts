import { readText, writeText } from '../../shell/storage/storage'
import { guestKey, playerKey } from '../../shell/storage/storageNamespaces'
import { loadOrCreateGuestIdentity, readGuestIdentity } from '../guest/guestIdentity'
import { type AuthUser, nameFields } from './authUser'
import { hashAccountId } from './hashAccountId'
import { readStoredUser } from './storedSession'

/**
 * Data of a guest that is saved in the account which the guest creates. `guest` is a hash of the guest's id. It shows
 * the device that this account may take over the guest's records. Accounts created by phone or with a provider get the
 * hash after the first sign-in.
 */
export type GuestDetails = { guest?: string; name?: string; display_name?: string; chosen_name?: string }

/**
 * Prefix of the storage keys for the time at which the guest first started a sign-up. Each phone number and each
 * provider has its own key.
 */
const SIGN_UP_START_KEY = 'velmora304.signUp.v1'

const hashPhone = (phone: string) => hashAccountId(phone.replace(/\D/g, ''))
const signUpStartKey = ({ phone, provider = '' }: { phone?: string | null; provider?: string }) =>
  `${SIGN_UP_START_KEY}:${phone ? hashPhone(phone) : provider}`
const signUpStartKeyOf = ({ phone, app_metadata }: AuthUser) =>
  signUpStartKey({ phone, provider: app_metadata?.provider })

/** Stores when the guest first started a sign-up. Call this before the request that may create the account. */
export function saveSignUpStart(method: { phone: string } | { provider: string }): void {
  const key = playerKey(signUpStartKey(method))
  if (readText(key) === null) writeText(key, String(Date.now()))
}

/** Returns the guest's data that is saved in a new account. */
export function guestDetails(): GuestDetails {
  const guest = loadOrCreateGuestIdentity()
  const name = guest.displayName.trim()
  return { guest: hashAccountId(guest.guestId), ...(name ? nameFields(name) : {}) }
}

/** The backend itself stores these fields beside the player's. */
const BACKEND_FIELDS = ['sub', 'email', 'email_verified', 'phone_verified']

/**
 * Returns the data of an account for the player who has confirmed its e-mail address. They replace those of the sign-up,
 * which may have been somebody else's.
 */
export function confirmedDetails({ id, user_metadata = {} }: Partial<AuthUser>): Record<string, unknown> {
  const fields = Object.keys(user_metadata).filter((field) => !BACKEND_FIELDS.includes(field))
  const currentUser = readStoredUser()
  const isGuests = currentUser === null || currentUser.id === id
  return { ...Object.fromEntries(fields.map((field) => [field, null])), ...(isGuests && guestDetails()) }
}

export function isCreatedByGuest(user: AuthUser): boolean {
  const hash = user.user_metadata?.guest
  if (hash) return hash === hashAccountId(readGuestIdentity(guestKey)?.guestId ?? '')
  const startedAt = readText(guestKey(signUpStartKeyOf(user)))
  if (startedAt === null) return false
  // The guest created the account if the account is newer than the start of the sign-up. Durations are compared instead
  // of times, because the clocks of server and device may differ.
  const ageAtSignIn = Date.parse(user.last_sign_in_at ?? '') - Date.parse(user.created_at ?? '')
  return ageAtSignIn < Date.now() - Number(startedAt)
}

/** Returns the guest's data if it still has to be saved in the account, otherwise null. */
export function unsavedGuestDetails(user: AuthUser): GuestDetails | null {
  const isSavedOrOld = user.user_metadata?.guest || readText(playerKey(signUpStartKeyOf(user))) === null
  return isSavedOrOld ? null : guestDetails()
}
