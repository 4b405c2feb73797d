/**
 * Seconds that a player may be disconnected from a running match. A longer absence counts as leaving, which costs
 * signed-in players coins.
 */
export const MAX_ABSENCE_SECONDS = 30

/**
 * Seconds for which the seat of a disconnected player is reserved. After that, another player can take the seat in a
 * waiting room, and a match without any other human ends.
 */
export const SEAT_HOLD_SECONDS = 120
