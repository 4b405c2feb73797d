/*
 * Reads the active season, the player's own rank and the leaderboard through backend procedures.
 * Each response is checked against a schema, and its columns are then renamed to the fields of the
 * exported types. All three requests go through `callRankedProcedure`, which throws a
 * `RankServiceError` on failure, so `null` or an empty list means that there is no data, not that
 * the request failed. The division and the win rate are not read from the response but calculated
 * from the rating and the match counts.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { photoColumn } from '../../shell/backend/photoUrls'
import { callProcedure } from '../../shell/backend/procedure'
import { connectionCode, ServiceError } from '../../shell/backend/serviceError'
import { divisionForRating, type RankedDivision, winRatePercent } from './rankedDivisions'

export type RankedSeason = {
  id: string
  slug: string
  displayName: string
  subtitle: string | null
  startsAt: string
  endsAt: string
  isActive: boolean
}

type RankedStanding = {
  rating: number
  ratingPeak: number
  gamesPlayed: number
  gamesWon: number
  division: RankedDivision
  winRatePct: number | null
}
/**
 * `rank` can be `null` even if a standing exists, while a leaderboard row must have a number.
 */
export type PlayerRank = RankedStanding & { rank: number | null; totalRanked: number }
export type RankedLeaderboardRow = RankedStanding & {
  userId: string
  displayName: string
  avatarUrl: string | null
  rank: number
}

export type RankErrorCode = 'network_error' | 'unknown'

/** Error of a ranked request. Its `message` comes from the backend and is too technical for players. */
export class RankServiceError extends ServiceError<RankErrorCode> {
  override readonly name = 'RankServiceError'
}

/**
 * The type annotation makes the compiler check that `connectionCode` returns no code outside
 * `RankErrorCode`.
 */
const classifyRankError: (error: unknown) => RankErrorCode = connectionCode

/**
 * Limited to `rpc`, so that a test can pass a client in which only this method is replaced.
 */
export type RankedClient = Pick<SupabaseClient, 'rpc'>

/**
 * `T` follows from the schema, so callers get the checked type without a cast. The leaderboard
 * asks for the `whole` result because its schema expects an array; the other two schemas expect a
 * single object.
 */
async function callRankedProcedure<T>(
  client: RankedClient,
  name: string,
  args: Record<string, unknown>,
  schema: v.GenericSchema<unknown, T>,
  resultShape: 'row' | 'whole' = 'row',
): Promise<T> {
  // `rpc` is called on the client inside a function, because the bare method would lose its
  // `this`.
  const result = await callProcedure(name, args, schema, {
    client: { rpc: (procedure, rawValue) => client.rpc(procedure, rawValue) },
    resultShape,
  })
  if (result.ok) return result.value
  // The code is for choosing a text, while the message and the original error keep the technical
  // details.
  throw new RankServiceError(classifyRankError(result.error), result.error.message, result.error)
}

/**
 * Shared by the rank and leaderboard schemas and by the parameter type of `toStanding`. A column
 * added here becomes required in both responses.
 */
const standingColumns = {
  rating: v.number(),
  rating_peak: v.number(),
  games_played: v.number(),
  games_won: v.number(),
}
/**
 * A missing column becomes `null`, so the converted season never has an undefined subtitle.
 */
const nullableText = v.optional(v.nullable(v.string()), null)

/**
 * A missing `ok` counts as `false`, so a season without it is treated as no season.
 */
const seasonResponse = v.optional(
  v.object({
    ok: v.optional(v.boolean(), false),
    season: v.nullish(
      v.object({
        id: v.string(),
        slug: v.string(),
        display_name: v.string(),
        subtitle: nullableText,
        starts_at: v.string(),
        ends_at: v.string(),
        is_active: v.boolean(),
      }),
    ),
  }),
)
const rankResponse = v.optional(
  v.object({
    ok: v.optional(v.boolean(), false),
    rank: v.nullish(
      v.object({ ...standingColumns, rank: v.optional(v.nullable(v.number()), null), total_ranked: v.number() }),
    ),
  }),
)
/**
 * A name that is not a string becomes an empty text, so that one bad name does not reject the
 * whole list. A missing number in any row does reject it.
 */
const boardResponse = v.nullish(
  v.array(
    v.object({
      ...standingColumns,
      user_id: v.string(),
      display_name: v.fallback(v.string(), ''),
      avatar_url: photoColumn,
      rank: v.number(),
    }),
  ),
)

/**
 * With a rating of 1020 and one win in one match, this adds the Bronze division and a win rate of
 * 100. Without matches, the win rate is `null`.
 */
const toStanding = (row: Record<keyof typeof standingColumns, number>): RankedStanding => ({
  rating: row.rating,
  ratingPeak: row.rating_peak,
  gamesPlayed: row.games_played,
  gamesWon: row.games_won,
  division: divisionForRating(row.rating),
  winRatePct: winRatePercent(row.games_played, row.games_won),
})

export async function getActiveRankedSeason(client: RankedClient = getBackendClient()): Promise<RankedSeason | null> {
  const result = await callRankedProcedure(client, 'get_active_ranked_season_v1', {}, seasonResponse)
  if (!result?.ok || !result.season) return null
  const { id, slug, subtitle, display_name, starts_at, ends_at, is_active } = result.season
  return {
    id,
    slug,
    subtitle,
    displayName: display_name,
    startsAt: starts_at,
    endsAt: ends_at,
    isActive: is_active,
  }
}

/** Returns the signed-in player's rank, or `null` without a ranked match or without a session. */
export async function getMyRank(client: RankedClient = getBackendClient()): Promise<PlayerRank | null> {
  const result = await callRankedProcedure(client, 'get_my_rank_v1', {}, rankResponse)
  // A response that is not `ok` gives `null` instead of an error, so callers can show the ladder
  // to a player without a rank.
  if (!result?.ok || !result.rank) return null
  return { ...toStanding(result.rank), rank: result.rank.rank, totalRanked: result.rank.total_ranked }
}

/** Returns the best players first, in the order of the backend. */
export async function getRankedLeaderboard(
  limit = 100,
  client: RankedClient = getBackendClient(),
): Promise<RankedLeaderboardRow[]> {
  // The limit is rounded down and then kept between 1 and 200: 0 becomes 1, and 250.7 becomes 200.
  const args = { p_limit: Math.min(200, Math.max(1, Math.floor(limit))) }
  const rows = (await callRankedProcedure(client, 'get_ranked_leaderboard_v1', args, boardResponse, 'whole')) ?? []
  return rows.map((row) => ({
    ...toStanding(row),
    userId: row.user_id,
    displayName: row.display_name,
    avatarUrl: row.avatar_url,
    rank: row.rank,
  }))
}
