/**
 * Seconds that a player may be disconnected from a running match. A longer absence counts as leaving, which costs
 * signed-in players coins.
 */
export const MAX_ABSENCE_SECONDS = 30
