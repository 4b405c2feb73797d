/*
 * Stores how often the coach was shown and whether it was dismissed, and decides from both whether
 * it may appear again.
 */
import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const MAX_TIMES_SHOWN = 3

/**
 * Brings any finite number into the range 0 to 3: 1.6 becomes 1, 7 becomes 3 and -2 becomes 0.
 */
const shownCount = v.pipe(
  v.number(),
  v.finite(),
  v.transform((count) => Math.min(MAX_TIMES_SHOWN, Math.max(0, Math.floor(count)))),
)

/**
 * How often the tips for new players have been shown on this device, and whether the player has dismissed them for
 * good.
 */
export const firstMatchRecord = createLocalRecord({
  key: 'velmora304.firstMatchCoach.v1',
  owner: 'device',
  schema: v.object({
    shownCount: v.fallback(shownCount, 0),
    dismissedPermanently: v.fallback(v.boolean(), false),
    updatedAt: v.fallback(v.nullable(v.string()), null),
  }),
  initial: () => ({ shownCount: 0, dismissedPermanently: false, updatedAt: null }),
})

export function shouldShowCoachPerStorage(): boolean {
  const { shownCount, dismissedPermanently } = firstMatchRecord.read()
  return !dismissedPermanently && shownCount < MAX_TIMES_SHOWN
}

const now = () => new Date().toISOString()

export const recordCoachShown = () =>
  void firstMatchRecord.update((record) => ({
    ...record,
    shownCount: Math.min(MAX_TIMES_SHOWN, record.shownCount + 1),
    updatedAt: now(),
  }))

/**
 * Replaces the whole record and also sets the count to its maximum, so either condition alone
 * keeps the coach away.
 */
export const dismissCoachForever = () =>
  void firstMatchRecord.write({ shownCount: MAX_TIMES_SHOWN, dismissedPermanently: true, updatedAt: now() })
