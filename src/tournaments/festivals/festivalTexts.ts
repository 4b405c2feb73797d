/**
 * Formats a day in the device's language. The day is in UTC, like the start and end of events, so that it is the same
 * for all players.
 */
export const formatEventDate = (iso: string): string =>
  new Date(iso).toLocaleDateString(undefined, { day: 'numeric', month: 'short', timeZone: 'UTC' })

/** Shown while festivals have no rewards. */
export const FESTIVAL_REWARD_TEXT =
  'Played at the usual tables, for honour: the festival itself pays no coins or items.'
