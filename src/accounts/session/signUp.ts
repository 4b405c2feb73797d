import { guestKey, playerKey } from '../../shell/storage/playerShelves'
import { readText, writeText } from '../../shell/storage/storage'
import { loadOrCreateGuestIdentity, readGuestIdentity } from '../guest/guestIdentity'
import { accountMark } from './accountMark'
import { type AuthUser, chosenName } from './authUser'

/**
 * Data of a guest that is saved in the account that the guest creates, which takes over the guest's records. `guest` is
 * the hash of the guest's id, by which the device recognises the account. Accounts created by e-mail contain the hash
 * from the start. Accounts created by phone or a provider get it after the first sign-in. Until then, the device
 * recognises the account because the guest started the sign-up before the account existed.
 */
export type GuestDetails = { guest?: string; name?: string; display_name?: string; chosen_name?: string }

/**
 * Prefix of a storage key for each phone number and provider. The value is the time at which the guest first started a
 * sign-up with it.
 */
const STARTED_KEY = 'velmora304.signUp.v1'

const phoneMark = (phone: string) => accountMark(phone.replace(/\D/g, ''))
const startedKey = ({ phone, provider = '' }: { phone?: string | null; provider?: string }) =>
  `${STARTED_KEY}:${phone ? phoneMark(phone) : provider}`
const startedKeyOf = ({ phone, app_metadata }: AuthUser) => startedKey({ phone, provider: app_metadata?.provider })

/** Call this before the request that may create the account. */
export function noteSignUp(way: { phone: string } | { provider: string }): void {
  const key = playerKey(startedKey(way))
  if (readText(key) === null) writeText(key, String(Date.now()))
}

/** Returns the guest's data that is saved in a new account. */
export function detailsFromGuest(): GuestDetails {
  const guest = loadOrCreateGuestIdentity()
  const name = guest.displayName.trim()
  return { guest: accountMark(guest.guestId), ...(name ? chosenName(name) : {}) }
}

export function isMadeByGuest(user: AuthUser): boolean {
  const mark = user.user_metadata?.guest
  if (mark) return mark === accountMark(readGuestIdentity(guestKey)?.guestId ?? '')
  const startedAt = readText(guestKey(startedKeyOf(user)))
  if (startedAt === null) return false
  // Compares durations instead of times, because the clocks of server and device may differ.
  const ageAtSignIn = Date.parse(user.last_sign_in_at ?? '') - Date.parse(user.created_at ?? '')
  return ageAtSignIn < Date.now() - Number(startedAt)
}

/** Returns the guest's data if it still has to be saved in the account, otherwise null. */
export function untoldDetails(user: AuthUser): GuestDetails | null {
  const isToldOrOld = user.user_metadata?.guest || readText(playerKey(startedKeyOf(user))) === null
  return isToldOrOld ? null : detailsFromGuest()
}
