/** So long may somebody be away from a running match; from then on it counts as leaving, which costs members coins. */
export const SECONDS_TO_RETURN = 30
