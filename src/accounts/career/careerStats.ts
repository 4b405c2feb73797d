import * as v from 'valibot'
import type { ProductId } from '../../shell/product/product'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { ownerId, whoPlays } from '../session/whoPlays'
import { DEFAULT_GAME, perGame } from './perGame'

const count = v.fallback(v.number(), 0)

const schema = v.object({
  matchesPlayed: count,
  /** Matches in which the player's team had more lifelines left. */
  matchesWon: count,
  /** Hands that were played to their end. */
  handsPlayed: count,
  /** Hands that the player's team won. */
  handsWon: count,
  /** Tricks that the player's own seat took. */
  tricksWon: count,
  /** Hands of either team that made exactly their bid. */
  perfectBids: count,
  /** Tricks with the Jack and the Queen of one suit face up. */
  royalMatches: count,
  /** What a guest has added to the first three: an account that the guest makes later was never told of it. */
  guestMatches: count,
  guestWins: count,
  guestHands: count,
  /** When a counter last grew, as an ISO time; empty before that. */
  updatedAt: v.fallback(v.string(), ''),
})

export type CareerStats = v.InferOutput<typeof schema>
/** Those that a guest fills beside the others count by themselves. */
export type CareerStatField = Exclude<keyof CareerStats, 'updatedAt' | `guest${string}`>

const GUEST_COUNTS = {
  matchesPlayed: 'guestMatches',
  matchesWon: 'guestWins',
  handsPlayed: 'guestHands',
} as const satisfies Partial<Record<CareerStatField, keyof CareerStats>>

const hasGuestCount = (field: CareerStatField): field is keyof typeof GUEST_COUNTS => field in GUEST_COUNTS

/** For `useLocalRecord`: the counters of each game. */
export const CAREER_STATS = perGame((gameId) =>
  createLocalRecord<CareerStats>({
    key: `${gameId}.careerStats.v1`,
    schema,
    initial: () => v.parse(schema, {}),
    event: `${gameId}-career-stats-changed`,
  }),
)

/** The same object until something changes. */
export function getCareerStats(gameId: ProductId = DEFAULT_GAME): CareerStats {
  return CAREER_STATS[gameId].read()
}

/** Returns the counter's new value. Only a finite number above 0 is added. */
export function incrementCareerStat(field: CareerStatField, n = 1, gameId: ProductId = DEFAULT_GAME): number {
  const before = getCareerStats(gameId)
  if (typeof window === 'undefined' || !Number.isFinite(n) || n <= 0) return before[field]
  const value = before[field] + n
  const guests = hasGuestCount(field) && ownerId(whoPlays()) === null ? GUEST_COUNTS[field] : null
  CAREER_STATS[gameId].write({
    ...before,
    [field]: value,
    ...(guests && { [guests]: before[guests] + n }),
    updatedAt: new Date().toISOString(),
  })
  return value
}

export function subscribeCareerStats(listener: () => void, gameId: ProductId = DEFAULT_GAME): () => void {
  return CAREER_STATS[gameId].subscribe(listener)
}

/** The share of won matches in whole percent; null before the first match. */
export function careerWinRate({ matchesPlayed, matchesWon }: CareerStats): number | null {
  return matchesPlayed > 0 ? Math.round((matchesWon / matchesPlayed) * 100) : null
}
