/**
 * What things cost and pay: single amounts here, all that has a list of its own in the files beside this one. The
 * backend decides by its own tables, shown under "Prices" in server/backend/schema.sql; src/app/prices.test.ts holds
 * both together.
 */

/** What an account begins with. */
export const ACCOUNT_STARTER = Object.freeze({ coins: 3000, gems: 50, xp: 100 })

/** What a guest begins with, on the device. */
export const GUEST_STARTER_COINS = 2000

/** What finishing the first steps pays. */
export const STARTER_BUNDLE_COINS = 1000
export const STARTER_BUNDLE_XP = 500

/** What a friend who comes by invitation gets, and as much who invited. */
export const REFERRAL_COINS = 2000

/** Coins for days 1 to 7 of the daily login loop. */
export const DAILY_LOGIN_REWARDS: readonly number[] = Object.freeze([500, 750, 1000, 1250, 1500, 2000, 3000])

/** What they are together, for whoever comes on all seven. */
export const DAILY_LOGIN_WEEK_COINS = DAILY_LOGIN_REWARDS.reduce((sum, coins) => sum + coins)

/** Coins for days 1 to 7 of the streak that greets players in the lobby: the device's own, which no server pays. */
export const DAILY_STREAK_REWARDS: readonly number[] = Object.freeze([100, 150, 200, 300, 500, 700, 1500])

/** What closed testers get, once. */
export const CLOSED_TEST_COINS = 20_000

/** What every match pays that counts. */
export const MATCH_COMPLETION_REWARD = Object.freeze({ coins: 50, xp: 50 })

/** What a won one pays on top. */
export const MATCH_WIN_BONUS = Object.freeze({ coins: 100, xp: 100 })

/** What leaving a running private match costs. */
export const ABANDON_PENALTY_COINS = 1500

/** What each cup costs a player, once. */
export const CUP_ENTRY_COINS = 2500

/** The share of all entries that goes into the cup's pool; the rest leaves the game. */
export const PRIZE_POOL_PERCENT = 95

/** The shares of a cup's pool for the pairs at the final table. The last place takes what rounding leaves over. */
export const PRIZE_SPLIT_PERCENT = [50, 25, 15, 10] as const

export const PREMIUM_PASS_COST_COINS = 9500

/** How many tiers each track of the season pass has. */
export const PASS_TIER_COUNT = 50
