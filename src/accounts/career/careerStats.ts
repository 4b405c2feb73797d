import * as v from 'valibot'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { currentIdentity, ownerId } from '../session/playerIdentity'
import { DEFAULT_GAME, recordPerGame } from './recordPerGame'

const count = v.fallback(v.number(), 0)

const schema = v.object({
  matchesPlayed: count,
  /** Matches in which the player's team had more lifelines left at the end. */
  matchesWon: count,
  /** Completed hands. */
  handsPlayed: count,
  /** Hands that the player's team has won. */
  handsWon: count,
  /** Tricks that the player personally has won. */
  tricksWon: count,
  /** Hands in which either team scored exactly its bid. */
  perfectBids: count,
  /** Tricks with the Jack and the Queen of the same suit face up. */
  royalMatches: count,
  /**
   * The next three counters contain the matches, wins and hands that the player has played as a guest. If the guest
   * creates an account, the server does not count them for that account.
   */
  guestMatches: count,
  guestWins: count,
  guestHands: count,
  /** ISO time of the last change; empty before the first one. */
  updatedAt: v.fallback(v.string(), ''),
})

export type CareerStats = v.InferOutput<typeof schema>
/** The counters that can be passed to `incrementCareerStat`. It updates the guest's counters automatically. */
export type CareerStatField = Exclude<keyof CareerStats, 'updatedAt' | `guest${string}`>

const GUEST_FIELDS = {
  matchesPlayed: 'guestMatches',
  matchesWon: 'guestWins',
  handsPlayed: 'guestHands',
} as const satisfies Partial<Record<CareerStatField, keyof CareerStats>>

const hasGuestField = (field: CareerStatField): field is keyof typeof GUEST_FIELDS => field in GUEST_FIELDS

/** Counters of each game. Use with `useLocalRecord`. */
export const CAREER_STATS = recordPerGame((gameId) =>
  createLocalRecord<CareerStats>({
    key: `${gameId}.careerStats.v1`,
    schema,
    initial: () => v.parse(schema, {}),
    event: `${gameId}-career-stats-changed`,
  }),
)

/** Returns the player's counters in one game. The returned object stays the same until a counter changes. */
export function getCareerStats(gameId: ProductId = DEFAULT_GAME): CareerStats {
  return CAREER_STATS[gameId].read()
}

/** Adds `amount` to a counter and returns the new value. Invalid and negative amounts are ignored. */
export function incrementCareerStat(field: CareerStatField, amount = 1, gameId: ProductId = DEFAULT_GAME): number {
  const before = getCareerStats(gameId)
  if (typeof window === 'undefined' || !Number.isFinite(amount) || amount <= 0) return before[field]
  const value = before[field] + amount
  const guestField = hasGuestField(field) && ownerId(currentIdentity()) === null ? GUEST_FIELDS[field] : null
  CAREER_STATS[gameId].update((stats) => ({
    ...stats,
    [field]: value,
    ...(guestField && { [guestField]: stats[guestField] + amount }),
    updatedAt: new Date().toISOString(),
  }))
  return value
}

export function subscribeCareerStats(listener: () => void, gameId: ProductId = DEFAULT_GAME): () => void {
  return CAREER_STATS[gameId].subscribe(listener)
}

/** Returns the percentage of matches won, or null before the first match. */
export function careerWinRate({ matchesPlayed, matchesWon }: CareerStats): number | null {
  return matchesPlayed > 0 ? Math.round((matchesWon / matchesPlayed) * 100) : null
}
