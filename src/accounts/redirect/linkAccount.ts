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

/** Returns whether the account's address was confirmed only by the link that has just been redeemed. */
export function isJustConfirmed({ email_confirmed_at, last_sign_in_at }: LinkAccount): boolean {
  // The backend sets both times in the same request, one shortly after the other.
  return Math.abs(Date.parse(last_sign_in_at ?? '') - Date.parse(email_confirmed_at ?? '')) < 1000
}

export const fetchAccount = ({ access_token }: LinkSession) =>
  sendTwice(() => requestAccounts<AuthUser>('user', { method: 'GET', token: access_token }))

export const redeemToken = ({ type, token_hash }: EmailToken) =>
  sendTwice(() => requestAccounts<LinkSession & { user: AuthUser }>('verify', { body: { type, token_hash } }))
