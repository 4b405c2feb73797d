import { readText, removeText, writeText } from '../../shell/storage/storage'
import { guestKey, playerKey } from '../../shell/storage/storageNamespaces'
import { loadOrCreateGuestIdentity, readGuestIdentity } from '../guest/guestIdentity'
import { type AuthUser, hasChosenName, nameFields } from './authUser'
import { hashAccountId } from './hashAccountId'

/**
 * Data of a guest that is saved in the account which the guest creates. `guest` is a hash of the guest's id. It shows
 * the device that this account may take over the guest's records. Accounts created by phone or with a provider get the
 * hash after the first sign-in.
 */
export type GuestDetails = { guest?: string; name?: string; display_name?: string; chosen_name?: string }

/**
 * Prefix of the storage keys for the time at which the guest first started a sign-up. Each e-mail address, each phone
 * number and each provider has its own key.
 */
const SIGN_UP_START_KEY = 'velmora304.signUp.v1'

type SignUpMethod = { email: string } | { phone: string } | { provider: string }

function signUpStartKey(method: SignUpMethod): string {
  if ('provider' in method) return `${SIGN_UP_START_KEY}:${method.provider}`
  const contact = 'email' in method ? method.email.toLowerCase() : method.phone.replace(/\D/g, '')
  return `${SIGN_UP_START_KEY}:${hashAccountId(contact)}`
}

function signUpMethodOf({ email, phone, app_metadata }: AuthUser): SignUpMethod {
  const provider = app_metadata?.provider ?? ''
  if (provider === 'email' && email) return { email }
  return phone ? { phone } : { provider }
}

/**
 * Stores when the guest first started a sign-up. Call this before the request that may create the account, because the
 * response can be lost. Returns a function that undoes it, for a request that was refused.
 */
export function saveSignUpStart(method: SignUpMethod): () => void {
  const key = playerKey(signUpStartKey(method))
  if (readText(key) !== null) return () => {}
  writeText(key, String(Date.now()))
  return () => removeText(key)
}

/** Returns the guest's data that is saved in a new account. */
export function guestDetails(): GuestDetails {
  const guest = loadOrCreateGuestIdentity()
  const name = guest.displayName.trim()
  return { guest: hashAccountId(guest.guestId), ...(name ? nameFields(name) : {}) }
}

export function isCreatedByGuest(user: AuthUser): boolean {
  // The guest created the account if nobody could use it before the sign-up started. An account with an e-mail address
  // may be older than that, but nobody can use it until the address is confirmed. An account with a phone number can be
  // used from the beginning.
  // Durations are compared instead of times, because the clocks of server and device may differ.
  const usableSince = (!user.phone && user.email_confirmed_at) || user.created_at
  const ageAtSignIn = Date.parse(user.last_sign_in_at ?? '') - Date.parse(usableSince ?? '')
  const isStartedBefore = (method: SignUpMethod) => {
    const startedAt = readText(guestKey(signUpStartKey(method)))
    return startedAt !== null && ageAtSignIn <= Date.now() - Number(startedAt)
  }
  // The account contains the data of the first sign-up, which may have been on another device, or somebody else's. The
  // player may also have confirmed the address with a provider instead of the link.
  if (user.email && isStartedBefore({ email: user.email })) return true
  const hash = user.user_metadata?.guest
  if (hash) return hash === hashAccountId(readGuestIdentity(guestKey)?.guestId ?? '')
  return isStartedBefore(signUpMethodOf(user))
}

/** Returns the guest's data if it still has to be saved in the account, otherwise null. */
export function unsavedGuestDetails(user: AuthUser): GuestDetails | null {
  const isSavedOrOld = user.user_metadata?.guest || readText(playerKey(signUpStartKey(signUpMethodOf(user)))) === null
  if (isSavedOrOld) return null
  const { guest, ...name } = guestDetails()
  // The player may have chosen another name since, on another device.
  return hasChosenName(user) ? { guest } : { guest, ...name }
}
