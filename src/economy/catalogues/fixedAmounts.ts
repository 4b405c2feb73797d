/** Coins for days 1 to 7 of the daily login loop. */
export const DAILY_LOGIN_REWARDS: readonly number[] = Object.freeze([500, 750, 1000, 1250, 1500, 2000, 3000])

/** For every match that counts. */
export const MATCH_COMPLETION_REWARD = Object.freeze({ coins: 50, xp: 50 })

/** On top for a won one. */
export const MATCH_WIN_BONUS = Object.freeze({ coins: 100, xp: 100 })

export const PREMIUM_PASS_COST_COINS = 9500

/** The rating of a new record. */
export const DEFAULT_RATING = 1000
