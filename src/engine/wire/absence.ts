/** How long somebody may be away from a running match. After that it counts as leaving, which costs members coins. */
export const SECONDS_TO_RETURN = 30
