/** The time in which an invite can be accepted. */
export const SECONDS_TO_JOIN = 60
