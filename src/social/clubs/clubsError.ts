import { ServiceError } from '../../shell/backend/serviceError'

/** Length limits of a club's name and motto in characters. The backend has the same limits. */
export const CLUB_LENGTHS = { shortestName: 3, longestName: 32, longestMotto: 120 } as const

/** Error texts for the backend's error codes and for a lost connection. */
export const CLUB_ERROR_CODES: Readonly<Record<string, string>> = Object.freeze({
  unauthenticated: 'Please sign in to use Clubs.',
  already_in_a_club: "You're already in a club.",
  invalid_name: `Club name must be ${CLUB_LENGTHS.shortestName}–${CLUB_LENGTHS.longestName} characters.`,
  invalid_motto: `Motto must be at most ${CLUB_LENGTHS.longestMotto} characters.`,
  invalid_join_policy: 'Invalid join policy.',
  club_not_found: 'Club not found.',
  invite_only_join: 'This club is invite-only, and nobody can be invited yet.',
  club_full: 'This club is full.',
  not_in_a_club: "You're not in a club.",
  network_error: 'Network error — please retry.',
})

/**
 * Error of a request to the backend. Its `message` is too technical for players; `clubsErrorMessage` returns the text
 * that they see.
 */
export class ClubsServiceError extends ServiceError {
  override readonly name = 'ClubsServiceError'
}

export function clubsErrorMessage(failure: unknown): string {
  const code = failure instanceof ClubsServiceError ? failure.code : ''
  const knownText = Object.hasOwn(CLUB_ERROR_CODES, code) ? CLUB_ERROR_CODES[code] : undefined
  return knownText ?? 'Something went wrong. Please try again.'
}
