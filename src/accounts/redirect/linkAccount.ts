import type { AuthUser } from '../session/authUser'
import { type AuthError, requestAccounts } from '../session/requestAccounts'
import { confirmedDetails } from '../session/signUp'
import { readStoredSession } from '../session/storedSession'
import { isTemporaryError, sendTwice } from './sendTwice'
import type { EmailToken, LinkSession, SessionLink } from './signInParams'

/** The account of an e-mail link. Before the link is redeemed, only the address in its URL is known. */
export type LinkAccount = Partial<AuthUser>

/** Two times that the backend has set in the same request differ by less than this. */
const SAME_TIME_MS = 1000

/** Returns false if one of the accounts is unknown. */
export function isOtherAccount({ id, email }: LinkAccount, other: LinkAccount | null): boolean {
  if (!other) return false
  return id ? id !== other.id : Boolean(email) && email?.toLowerCase() !== other.email?.toLowerCase()
}

/**
 * Every link from an e-mail confirms the address. If that has just happened for the first time, somebody else may have
 * signed up with this address, so the player has to choose a password.
 */
export function withActualPurpose(link: SessionLink, account: AuthUser): SessionLink {
  const { confirmation_sent_at, email_confirmed_at, last_sign_in_at } = account
  const difference = Date.parse(last_sign_in_at ?? '') - Date.parse(email_confirmed_at ?? '')
  const isFirstSignIn = Boolean(confirmation_sent_at) && Math.abs(difference) < SAME_TIME_MS
  return isFirstSignIn ? { ...link, purpose: 'confirmation' } : link
}

export const fetchAccount = ({ access_token }: LinkSession) =>
  sendTwice(() => requestAccounts<AuthUser>('user', { method: 'GET', token: access_token }))

/** There is no user if a change of the address must also be confirmed at the other address. */
type RedeemedLink = LinkSession & { user?: AuthUser }

export const redeemToken = ({ type, token_hash }: EmailToken) =>
  sendTwice(() => requestAccounts<RedeemedLink>('verify', { body: { type, token_hash } }))

/**
 * Tries to sign in with the password that the player has entered to confirm an address. This works if the address is
 * confirmed already, for example when the player opens an old e-mail. Otherwise, the error shows whether the password is
 * the one of the sign-up: the backend checks it before it refuses an account whose address is not confirmed yet.
 */
export async function tryPassword({ purpose, email }: EmailToken, password: string) {
  if (purpose !== 'confirmation' || !email) return { data: null, isOwnSignUp: false }
  const body = { email, password }
  const { data, error } = await requestAccounts<RedeemedLink>('token?grant_type=password', { body })
  return { data, isOwnSignUp: error?.message === 'Email not confirmed' }
}

/** A password that the backend may have saved although its response was lost. It then refuses the same one. */
let unconfirmedPassword: string | undefined

/**
 * Saves the password that the player has chosen. In a new account, this also replaces the details of the sign-up, which may
 * have been somebody else's.
 */
export async function savePassword(
  { purpose, session }: SessionLink,
  account: LinkAccount,
  { password, isOwnSignUp = false }: { password: string; isOwnSignUp?: boolean },
): Promise<AuthError | null> {
  const isNewAccount = purpose === 'confirmation'
  const body = { password, ...(isNewAccount && !isOwnSignUp && { data: confirmedDetails(account) }) }
  // If the player is signed in already, the session of the link may have been renewed.
  const current = readStoredSession()
  const { access_token: token } = current && current.user.id === account.id ? current : session
  const { error } = await requestAccounts('user', { method: 'PUT', body, token })
  const isPresentPassword = error?.message.includes('different from the old')
  if (isPresentPassword && (isNewAccount || password === unconfirmedPassword)) return null
  unconfirmedPassword = isTemporaryError(error) ? password : undefined
  return error
}
