import { type RatingTier, tierForRating } from './ratingTiers'

export type LadderScopeId = 'global' | 'regional' | 'friends'
export type LadderPeriodId = 'all_time' | 'season' | 'weekly' | 'daily'

export type LadderEntry = {
  /** Id of the player; "self" for the current player. */
  playerId: string
  displayName: string
  rating: number
  region?: string
  delta?: number
}

export type LadderRow = LadderEntry & { rank: number; tier: RatingTier }

export type LadderSnapshot = {
  scope: LadderScopeId
  period: LadderPeriodId
  generatedAtMs: number
  /** Number of players before `limit` is applied. */
  totalEntries: number
  entries: LadderRow[]
}

/**
 * Ranks the players by rating; in the scope "regional" only those from `region`. Players with equal ratings are sorted
 * by id, so that no two share a rank.
 */
export function buildLadderSnapshot(
  entries: readonly LadderEntry[],
  scope: LadderScopeId,
  period: LadderPeriodId,
  nowMs: number,
  limit?: number,
  region?: string,
): LadderSnapshot {
  const inScope = scope === 'regional' && region ? entries.filter((entry) => entry.region === region) : [...entries]
  inScope.sort((a, b) => b.rating - a.rating || a.playerId.localeCompare(b.playerId))
  const rows = inScope
    .slice(0, limit)
    .map((entry, index): LadderRow => ({ ...entry, rank: index + 1, tier: tierForRating(entry.rating) }))
  return { scope, period, generatedAtMs: nowMs, totalEntries: inScope.length, entries: rows }
}

export const ladderRankOf = (snapshot: LadderSnapshot, playerId: string): number | undefined =>
  snapshot.entries.find((row) => row.playerId === playerId)?.rank

/** Returns the rows around a player, or the first rows if the player is not listed. */
export function ladderWindow({ entries }: LadderSnapshot, playerId: string, rowCount = 5): LadderRow[] {
  const index = entries.findIndex((row) => row.playerId === playerId)
  const start = Math.max(0, index - Math.floor(rowCount / 2))
  return entries.slice(start, start + rowCount)
}
