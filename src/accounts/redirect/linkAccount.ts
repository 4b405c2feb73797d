import type { AuthUser } from '../session/authUser'
import { requestAccounts } from '../session/requestAccounts'
import { sendTwice } from './sendTwice'
import type { EmailToken, LinkSession } from './signInParams'

/** The account of an e-mail link. Before the link is redeemed, only the address in its URL is known. */
export type LinkAccount = Partial<AuthUser>

/** Returns false if one of the accounts is unknown. */
export function isOtherAccount({ id, email }: LinkAccount, other: LinkAccount | null): boolean {
  if (!other) return false
  return id ? id !== other.id : Boolean(email) && email?.toLowerCase() !== other.email?.toLowerCase()
}

/** Time between the confirmation of the account's address and the sign-in by the link. */
const confirmationAgeMs = ({ email_confirmed_at, last_sign_in_at }: LinkAccount) =>
  Math.abs(Date.parse(last_sign_in_at ?? '') - Date.parse(email_confirmed_at ?? ''))

/**
 * Returns whether the account's address was confirmed only by the link that has just been redeemed. The backend then sets
 * both times in the same request, one shortly after the other.
 */
export const isJustConfirmed = (account: LinkAccount) => confirmationAgeMs(account) < 1000

/** Also true if an earlier link has confirmed the address today, for example one whose response was lost. */
export const isConfirmedToday = (account: LinkAccount) => confirmationAgeMs(account) < 86_400_000

export const fetchAccount = ({ access_token }: LinkSession) =>
  sendTwice(() => requestAccounts<AuthUser>('user', { method: 'GET', token: access_token }))

export const redeemToken = ({ type, token_hash }: EmailToken) =>
  sendTwice(() => requestAccounts<LinkSession & { user: AuthUser }>('verify', { body: { type, token_hash } }))
