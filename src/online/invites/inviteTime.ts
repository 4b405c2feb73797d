/** So long can a friend accept an invitation. */
export const SECONDS_TO_JOIN = 60
