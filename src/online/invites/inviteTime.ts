/** How long a friend can accept an invitation. */
export const SECONDS_TO_JOIN = 60
