/*
 * Pays the daily login coins once per date and moves a repeating reward cycle on by one day. A
 * claim returns a new record, and storing it is left to the caller.
 */
import { DAILY_LOGIN_REWARDS } from '../catalogues/prices'
import { addVelmoraCoins } from './coinsAndXp'
import { nextDateIso } from './localDates'
import { clampDailyStreak, type ProgressionState } from './progressionState'

export type DailyLoginClaim =
  | { readonly ok: true; readonly next: ProgressionState; readonly day: number; readonly coinsAwarded: number }
  | { readonly ok: false; readonly reason: 'already_claimed_today'; readonly nextEligibleDateIso: string }

export function isDailyLoginRewardAvailable(state: ProgressionState, dateIso: string): boolean {
  return state.lastDailyRewardClaimDate !== dateIso
}

/** Returns the day of the cycle (1 to 7) that the next claim pays. A missed day does not reset the cycle. */
export function nextDailyLoginDay(state: ProgressionState): number {
  // The stored streak is the day paid last: 0 gives day 1, 6 gives day 7, and 7 gives 7 % 7 + 1 =
  // 1.
  return (clampDailyStreak(state.dailyRewardStreak) % DAILY_LOGIN_REWARDS.length) + 1
}

export function claimDailyLoginReward(state: ProgressionState, dateIso: string): DailyLoginClaim {
  if (!isDailyLoginRewardAvailable(state, dateIso))
    return { ok: false, reason: 'already_claimed_today', nextEligibleDateIso: nextDateIso(dateIso) }
  const day = nextDailyLoginDay(state)
  const coinsAwarded = DAILY_LOGIN_REWARDS[day - 1]
  // The streak and date come after the spread, because they must replace the old values copied
  // with it.
  const next = { ...addVelmoraCoins(state, coinsAwarded), dailyRewardStreak: day, lastDailyRewardClaimDate: dateIso }
  return { ok: true, next, day, coinsAwarded }
}
