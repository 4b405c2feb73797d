/**
 * Single prices and rewards; the other files of this folder contain lists of them. The backend has its own copy in tables
 * (server/backend/migrations/), and src/app/prices.test.ts checks that the copies are equal.
 */

/** Initial balance of a new account. */
export const ACCOUNT_STARTER = Object.freeze({ coins: 3000, gems: 50, xp: 100 })

/** Initial coins of a guest, stored on the device. */
export const GUEST_STARTER_COINS = 2000

/** Reward for completing the onboarding. */
export const STARTER_BUNDLE_COINS = 1000
export const STARTER_BUNDLE_XP = 500

/** Coins for each of the two players when an invited friend joins. */
export const REFERRAL_COINS = 2000

/** Coins for days 1 to 7 of the daily login reward. */
export const DAILY_LOGIN_REWARDS: readonly number[] = Object.freeze([500, 750, 1000, 1250, 1500, 2000, 3000])

/** Sum of the daily login rewards for days 1 to 7. */
export const DAILY_LOGIN_WEEK_COINS = DAILY_LOGIN_REWARDS.reduce((sum, coins) => sum + coins)

/** Coins for days 1 to 7 of the streak dialog in the lobby. They are added only on the device, not by the server. */
export const DAILY_STREAK_REWARDS: readonly number[] = Object.freeze([100, 150, 200, 300, 500, 700, 1500])

/** Coins that each closed tester receives once. */
export const CLOSED_TEST_COINS = 20_000

/** Reward for every completed match. */
export const MATCH_COMPLETION_REWARD = Object.freeze({ coins: 50, xp: 50 })

/** Additional reward for a won match. */
export const MATCH_WIN_BONUS = Object.freeze({ coins: 100, xp: 100 })

/** Penalty for leaving a running private match. */
export const ABANDON_PENALTY_COINS = 1500

/** Entry fee of a tournament for each player. */
export const CUP_ENTRY_COINS = 2500

/** Percentage of the entry fees that goes into the prize pool. The rest is removed from the game's economy. */
export const PRIZE_POOL_PERCENT = 95

/**
 * Percentages of the prize pool for the four pairs in the final round of a tournament, from first to last place. The
 * last pair also gets the rounding difference.
 */
export const PRIZE_SPLIT_PERCENT = [50, 25, 15, 10] as const

export const PREMIUM_PASS_COST_COINS = 9500

/** Number of tiers on each track of the season pass. */
export const PASS_TIER_COUNT = 50
