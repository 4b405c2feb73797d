/** The day as the player's device writes it. Events begin and end by UTC, so everybody reads the same day. */
export const formatEventDate = (iso: string): string =>
  new Date(iso).toLocaleDateString(undefined, { day: 'numeric', month: 'short', timeZone: 'UTC' })

/** What is said of rewards for as long as nothing pays any. */
export const FESTIVAL_REWARD_TEXT =
  'Played at the usual tables, for honour: the festival itself pays no coins or items.'
