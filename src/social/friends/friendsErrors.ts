import { isRecord } from '../../shell/backend/backend'
import { ServiceError } from '../../shell/backend/serviceError'
import { isExpiredTokenCode } from '../../shell/backend/sessionEvents'

export type FriendsErrorCode =
  | 'not_authenticated'
  | 'self_friend'
  | 'already_pending'
  | 'send_failed'
  | 'search_failed'
  | 'list_friends_failed'
  | 'incoming_failed'
  | 'outgoing_failed'
  | 'profiles_fetch_failed'
  | 'accept_failed'
  | 'decline_failed'
  | 'cancel_failed'
  | 'unfriend_failed'

export class FriendsError extends ServiceError<FriendsErrorCode> {}

export const FRIENDS_UNAVAILABLE_TEXT = 'Friends are temporarily unavailable. Please try again.'
export const ALREADY_PENDING_TEXT = 'A friend request is already pending with this player.'

export const REQUEST_GONE_TEXT = 'This friend request is no longer open.'

/** Patterns of technical backend errors, which players should not see. */
const FRIENDS_SCHEMA_PATTERNS: readonly RegExp[] = [
  /schema cache/i,
  /\bpublic\.friend_requests\b/i,
  /\bfriend_requests\b/i,
  /\bsupabase\b/i,
  /\bpostgrest\b/i,
  /could not find the table/i,
  /relation.*does not exist/is,
  /pgrst\d+/i,
  /\b42P0\d\b/i,
  /\b42703\b/,
  /\b42501\b/,
]

const SCHEMA_CODES: readonly unknown[] = ['PGRST205', 'PGRST204', '42P01', '42703']

const CODE_TEXTS = new Map<unknown, string>([
  ['42501', "You don't have permission to do that."],
  ['23505', ALREADY_PENDING_TEXT],
  // No row has the expected status, because the other player has withdrawn the request.
  ['PGRST116', REQUEST_GONE_TEXT],
])

/**
 * Returns the text that players see for an error about a limit. The backend's own message is a readable sentence,
 * unless it names a database constraint.
 */
const limitErrorText = (message: string) =>
  /^[A-Z].*\.$/.test(message) && !/constraint/i.test(message) ? message : "That action isn't allowed."

const isFriendsSchemaError = (message: string | null | undefined): boolean =>
  FRIENDS_SCHEMA_PATTERNS.some((pattern) => pattern.test(message ?? ''))

/** Returns the text that players see for a backend error. */
export function friendsErrorMessage(error: unknown, fallback: string): string {
  if (!isRecord(error)) return fallback
  const message = typeof error.message === 'string' ? error.message : ''
  // Checked before the patterns, because messages with this code can contain the name of the table, too.
  if (error.code === '23514') return limitErrorText(message)
  if (SCHEMA_CODES.includes(error.code) || isFriendsSchemaError(message)) return FRIENDS_UNAVAILABLE_TEXT
  if (isExpiredTokenCode(error.code)) return 'Sign in to manage friends.'
  return CODE_TEXTS.get(error.code) ?? fallback
}

/** Returns the text that players see for any error on the friends page. */
export function friendsPageErrorText(thrown: unknown): string {
  const message = isRecord(thrown) && typeof thrown.message === 'string' ? thrown.message : ''
  if (isFriendsSchemaError(message)) return FRIENDS_UNAVAILABLE_TEXT
  return thrown instanceof FriendsError && message ? message : 'Something went wrong. Please try again.'
}
