import * as v from 'valibot'
import { DAILY_STREAK_REWARDS } from '../../economy/catalogues/prices'
import { localDateIso } from '../../economy/progression/localDates'
import { progressionActions } from '../../economy/progression/progressionActions'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** Dispatched on `window` after each claim, with `{ day, coins }`. */
export const DAILY_STREAK_CLAIMED_EVENT = 'velmora304-daily-streak-claimed'

export type DailyStreakState = {
  /** Date of the last claim on this device; empty before the first. */
  readonly lastClaimDay: string
  /** Time of the last claim in milliseconds. */
  readonly claimedAt: number
  /** Number of the last claimed day in the seven-day cycle. */
  readonly streakDay: number
}

export type DailyStreakStatus =
  | { readonly kind: 'claimed_today'; readonly currentDay: number }
  /** `fresh`: never claimed. `broken`: the last claim is too long ago, or the device's clock was set back. */
  | { readonly kind: 'fresh' | 'available' | 'broken'; readonly nextDay: number; readonly rewardCoins: number }

const streakDay = v.pipe(v.unknown(), v.transform(Number), v.integer(), v.minValue(1), v.maxValue(7))

export const streakRecord = createLocalRecord<DailyStreakState>({
  key: 'velmora304.dailyStreak.v1',
  schema: v.pipe(
    v.object({
      lastClaimDay: v.fallback(v.string(), ''),
      claimedAt: v.fallback(v.optional(v.number()), undefined),
      streakDay: v.fallback(streakDay, 1),
    }),
    // Older records contain no time. Their claims count as made at the end of the day.
    v.transform((record) => ({ ...record, claimedAt: record.claimedAt ?? Date.parse(`${record.lastClaimDay}T24:00`) })),
  ),
  initial: () => ({ lastClaimDay: '', claimedAt: 0, streakDay: 1 }),
})

/** A claim within this time after the last one continues the streak. The account's daily bonus has the same limit. */
const STREAK_DURATION_MS = 48 * 3600_000

export const rewardOfDay = (day: number): number => DAILY_STREAK_REWARDS[day - 1] ?? 0

export const dayAfter = (day: number): number => (day % 7) + 1

export function getDailyStreakStatus(now = new Date()): DailyStreakStatus {
  const { lastClaimDay, claimedAt, streakDay } = streakRecord.read()
  const today = localDateIso(now)
  const elapsedMs = now.getTime() - claimedAt
  // After a journey to another time zone, the last claim can have a later date than today.
  if (lastClaimDay === today || (lastClaimDay > today && elapsedMs >= 0))
    return { kind: 'claimed_today', currentDay: streakDay }
  const continues = elapsedMs >= 0 && elapsedMs <= STREAK_DURATION_MS
  const nextDay = continues ? dayAfter(streakDay) : 1
  const kind = continues ? 'available' : lastClaimDay ? 'broken' : 'fresh'
  return { kind, nextDay, rewardCoins: rewardOfDay(nextDay) }
}

/** Claims today's reward. Returns the paid coins, or 0 if today's reward was already claimed. */
export function claimDailyStreak(now = new Date()): number {
  const status = getDailyStreakStatus(now)
  if (status.kind === 'claimed_today') return 0
  const { nextDay: day, rewardCoins: coins } = status
  streakRecord.write({ lastClaimDay: localDateIso(now), claimedAt: now.getTime(), streakDay: day })
  progressionActions.grantBundle({ coins })
  window.dispatchEvent(new CustomEvent(DAILY_STREAK_CLAIMED_EVENT, { detail: { day, coins } }))
  return coins
}
