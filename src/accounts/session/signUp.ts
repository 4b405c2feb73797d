import { guestKey, playerKey } from '../../shell/storage/playerShelves'
import { readText, writeText } from '../../shell/storage/storage'
import { loadOrCreateGuestIdentity, readGuestIdentity } from '../guest/guestIdentity'
import { accountMark } from './accountMark'
import { type AuthUser, chosenName } from './authUser'

/**
 * An account takes over the records of the guest who made it, and of nobody else. It carries the mark of that guest. By
 * e-mail it does so from the start. One made by phone or at a provider gets the mark with its first session; until then
 * it belongs to the guest who had begun to make it before it existed.
 */
export type GuestDetails = { guest?: string; name?: string; display_name?: string; chosen_name?: string }

/** Among the guest's records: when the guest first asked for an account, for each number and provider. */
const STARTED_KEY = 'velmora304.signUp.v1'

const phoneMark = (phone: string) => accountMark(phone.replace(/\D/g, ''))
const startedKey = ({ phone, provider = '' }: { phone?: string | null; provider?: string }) =>
  `${STARTED_KEY}:${phone ? phoneMark(phone) : provider}`
const startedKeyOf = ({ phone, app_metadata }: AuthUser) => startedKey({ phone, provider: app_metadata?.provider })

/** Call it before the backend can make the account. */
export function noteSignUp(way: { phone: string } | { provider: string }): void {
  const key = playerKey(startedKey(way))
  if (readText(key) === null) writeText(key, String(Date.now()))
}

/** What an account learns from the guest who makes it. */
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
  // The server's clock is compared with itself, and the device's with itself.
  const ageAtSignIn = Date.parse(user.last_sign_in_at ?? '') - Date.parse(user.created_at ?? '')
  return ageAtSignIn < Date.now() - Number(startedAt)
}

/** What an account that has taken over the guest's records has not learned yet; null when there is nothing. */
export function untoldDetails(user: AuthUser): GuestDetails | null {
  const isToldOrOld = user.user_metadata?.guest || readText(playerKey(startedKeyOf(user))) === null
  return isToldOrOld ? null : detailsFromGuest()
}
