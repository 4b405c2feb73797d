/*
 * Defines the achievements and records which of them are unlocked in each game. Two local records
 * work together: a list of ids, which decides whether an achievement is unlocked, and a map of
 * times, which provides the order for the latest ones. An id can be in the list without a time.
 * Unlocking writes both records and then dispatches a window event for the game, which subscribers
 * receive.
 */
import * as v from 'valibot'
import { addReplayingListener } from '../../shell/device/earlyEvents'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { DEFAULT_GAME, recordPerGame } from './recordPerGame'

export type AchievementTier = 'bronze' | 'silver' | 'gold' | 'royal'

export interface Achievement {
  readonly id: string
  readonly name: string
  readonly description: string
  readonly tier: AchievementTier
  readonly glyph: string
}

/**
 * The ids are stored in the players' records, so a changed id would no longer match an achievement
 * that is already unlocked.
 */
export const ACHIEVEMENTS = Object.freeze([
  {
    id: 'ach_first_hand',
    name: 'First Hand',
    description: 'Played your first hand of Velmora 304.',
    tier: 'bronze',
    glyph: '★',
  },
  {
    id: 'ach_first_win',
    name: 'First Victory',
    description: 'Won your first match. The mehfil welcomes you.',
    tier: 'bronze',
    glyph: '✦',
  },
  {
    id: 'ach_perfect_bid',
    name: 'Perfect Bid',
    description: 'Captured exactly your bid — no more, no less.',
    tier: 'silver',
    glyph: '◆',
  },
  {
    id: 'ach_royal_match',
    name: 'Royal Match',
    description: 'Took a trick holding both Jack and Queen of one suit.',
    tier: 'gold',
    glyph: '♛',
  },
  {
    id: 'ach_trick_streak_7',
    name: 'Sevenfold',
    description: 'Won 7 consecutive tricks in a single hand.',
    tier: 'gold',
    glyph: 'VII',
  },
  {
    id: 'ach_match_master',
    name: 'Match Master',
    description: 'Closed ten matches as the winning team.',
    tier: 'royal',
    glyph: '⚜',
  },
] as const satisfies readonly Achievement[])

/** Number of match wins that unlocks the "Match Master" achievement. */
export const MATCH_MASTER_WINS = 10

const isString = (value: unknown): value is string => typeof value === 'string'

/** Ids of the unlocked achievements of each game, in the order of unlocking. Use with `useLocalRecord`. */
export const UNLOCKED_ACHIEVEMENTS = recordPerGame((gameId) =>
  createLocalRecord<readonly string[]>({
    key: `${gameId}.achievements.unlocked.v1`,
    schema: v.pipe(
      v.array(v.unknown()),
      v.transform((ids) => ids.filter(isString)),
    ),
    initial: () => [],
  }),
)

/** The time at which each achievement was unlocked, in ISO format, by achievement id. Use with `useLocalRecord`. */
export const ACHIEVEMENT_TIMES = recordPerGame((gameId) =>
  createLocalRecord<Readonly<Record<string, string>>>({
    key: `${gameId}.achievements.unlockedAt.v1`,
    schema: v.pipe(
      v.record(v.string(), v.unknown()),
      v.check((times) => !Array.isArray(times)),
      v.transform((times) =>
        Object.fromEntries(Object.entries(times).filter((entry): entry is [string, string] => isString(entry[1]))),
      ),
    ),
    initial: () => ({}),
  }),
)

/**
 * Returns null for an unknown id. Stored records can contain such ids, because their schemas check
 * only the types.
 */
export function findAchievement(id: string): Achievement | null {
  return ACHIEVEMENTS.find((achievement) => achievement.id === id) ?? null
}

/**
 * Returns a new set, so changing it does not affect the record.
 */
export function getUnlockedAchievementIds(gameId: ProductId = DEFAULT_GAME): Set<string> {
  return new Set(UNLOCKED_ACHIEVEMENTS[gameId].read())
}

/**
 * Achievements that were stored without a time are missing here, so use
 * `getUnlockedAchievementIds` to check whether one is unlocked.
 */
export function getAchievementUnlockTimes(gameId: ProductId = DEFAULT_GAME): Map<string, string> {
  return new Map(Object.entries(ACHIEVEMENT_TIMES[gameId].read()))
}

/**
 * The game is part of the name, so listeners of one game do not receive the unlocks of the other.
 */
const unlockEventName = (gameId: ProductId) => `${gameId}-achievement-unlocked`

/** Unlocks an achievement. Returns false if it was unlocked before. */
export function unlockAchievement(id: string, gameId: ProductId = DEFAULT_GAME): boolean {
  const achievement = findAchievement(id)
  const unlockedAchievements = UNLOCKED_ACHIEVEMENTS[gameId].read()
  // Also returns false on the server and for an unknown id, so false does not prove that the
  // achievement is unlocked.
  if (typeof window === 'undefined' || !achievement || unlockedAchievements.includes(id)) return false
  // Both records are written before the event is dispatched, so a listener that reads them finds
  // the new achievement and its time.
  UNLOCKED_ACHIEVEMENTS[gameId].write([...unlockedAchievements, id])
  ACHIEVEMENT_TIMES[gameId].update((times) => ({ ...times, [id]: new Date().toISOString() }))
  window.dispatchEvent(new CustomEvent(unlockEventName(gameId), { detail: { achievement, gameId } }))
  return true
}

/** Calls `listener` for each achievement that is unlocked in this browser tab. */
export function subscribeAchievementUnlocks(
  listener: (achievement: Achievement) => void,
  gameId: ProductId = DEFAULT_GAME,
): () => void {
  // Without a window there are no events, but callers still get a function that they can call to
  // unsubscribe.
  if (typeof window === 'undefined') return () => {}
  const handleUnlock = (event: Event) => {
    const achievement: Achievement | undefined = event instanceof CustomEvent && event.detail?.achievement
    if (achievement) listener(achievement)
  }
  return addReplayingListener(unlockEventName(gameId), handleUnlock)
}

export type UnlockedAchievement = Omit<Achievement, 'description'> & { readonly unlockedAt: string }

/** Returns up to three achievements, the most recently unlocked first. */
export function latestUnlockedAchievements(gameId: ProductId = DEFAULT_GAME): UnlockedAchievement[] {
  // Times in the same ISO format sort correctly as text: "1970-01-01T00:00:02.000Z" comes before
  // "1970-01-01T00:00:01.000Z" in this descending order.
  return [...getAchievementUnlockTimes(gameId)]
    .sort(([, a], [, b]) => (a === b ? 0 : a < b ? 1 : -1))
    .flatMap(([id, unlockedAt]) => {
      const achievement = findAchievement(id)
      // Unknown ids are dropped before the list is cut to three, so they do not take the place of
      // a known achievement.
      if (!achievement || !unlockedAt) return []
      const { name, glyph, tier } = achievement
      return [{ id, name, glyph, tier, unlockedAt }]
    })
    .slice(0, 3)
}
