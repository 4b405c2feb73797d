import * as v from 'valibot'
import { DAILY_STREAK_REWARDS } from '../../economy/catalogues/prices'
import { localDateIso, nextDateIso } from '../../economy/progression/localDates'
import { progressionActions } from '../../economy/progression/progressionActions'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** Dispatched on `window` after each claim, with `{ day, coins }`. */
export const DAILY_STREAK_CLAIMED_EVENT = 'velmora304-daily-streak-claimed'

export type DailyStreakState = {
  /** Date of the last claim on this device; empty before the first. */
  readonly lastClaimDay: string
  /** Number of the last claimed day in the seven-day cycle. */
  readonly streakDay: number
}

export type DailyStreakStatus =
  | { readonly kind: 'claimed_today'; readonly currentDay: number }
  /** `fresh`: never claimed. `broken`: a day was missed, or the device's clock was set back. */
  | { readonly kind: 'fresh' | 'available' | 'broken'; readonly nextDay: number; readonly rewardCoins: number }

const streakDay = v.pipe(v.unknown(), v.transform(Number), v.integer(), v.minValue(1), v.maxValue(7))

export const streakRecord = createLocalRecord<DailyStreakState>({
  key: 'velmora304.dailyStreak.v1',
  schema: v.object({ lastClaimDay: v.fallback(v.string(), ''), streakDay: v.fallback(streakDay, 1) }),
  initial: () => ({ lastClaimDay: '', streakDay: 1 }),
})

export const rewardOfDay = (day: number): number => DAILY_STREAK_REWARDS[day - 1] ?? 0

export const dayAfter = (day: number): number => (day % 7) + 1

export function getDailyStreakStatus(now = new Date()): DailyStreakStatus {
  const { lastClaimDay, streakDay } = streakRecord.read()
  const today = localDateIso(now)
  if (lastClaimDay === today) return { kind: 'claimed_today', currentDay: streakDay }
  const isNextDay = nextDateIso(lastClaimDay) === today
  const nextDay = isNextDay ? dayAfter(streakDay) : 1
  const kind = isNextDay ? 'available' : lastClaimDay ? 'broken' : 'fresh'
  return { kind, nextDay, rewardCoins: rewardOfDay(nextDay) }
}

/** Claims today's reward. Returns the paid coins, or 0 if today's reward was already claimed. */
export function claimDailyStreak(now = new Date()): number {
  const status = getDailyStreakStatus(now)
  if (status.kind === 'claimed_today') return 0
  const { nextDay: day, rewardCoins: coins } = status
  streakRecord.write({ lastClaimDay: localDateIso(now), streakDay: day })
  progressionActions.grantBundle({ coins })
  window.dispatchEvent(new CustomEvent(DAILY_STREAK_CLAIMED_EVENT, { detail: { day, coins } }))
  return coins
}
