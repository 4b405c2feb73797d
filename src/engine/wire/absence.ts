/**
 * Seconds that a player may be away from a running match. A longer absence counts as leaving, which costs members
 * coins.
 */
export const SECONDS_TO_RETURN = 30
