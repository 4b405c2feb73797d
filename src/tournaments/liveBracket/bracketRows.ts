/*
 * Describes the three tables of a phase as valibot schemas and loads their rows. The row types are
 * derived from the schemas, so the check at runtime and the type can't drift apart. Each fetch
 * function selects by event and phase, then passes the result through `read`, which throws on a
 * database error or an unexpected row. `PHASE_TABLES` offers the same schemas by table name, so
 * that realtime changes can be checked like loaded rows.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'

// Database rows of an event's phase. Only the server writes them.

const textOrNull = v.fallback(v.nullable(v.string()), null)
const phaseColumns = { event_slug: v.string(), phase_key: v.string() }

const bracketRow = v.object({
  ...phaseColumns,
  participant_count: v.number(),
  total_rounds: v.number(),
  status: v.string(),
})

/**
 * Unexpected values in the columns with a fallback become null, for example a `score_data` of `{
 * p1Points: 4 }`. A wrong `id` or `round_index` has no fallback and makes the whole `fetchMatches`
 * call fail.
 */
const matchRow = v.object({
  ...phaseColumns,
  id: v.string(),
  round_index: v.number(),
  match_index: v.number(),
  status: v.string(),
  /** The pair that won: "p1" or "p2". */
  winner_pair: textOrNull,
  p1_user_id: textOrNull,
  p1_partner_user_id: textOrNull,
  p2_user_id: textOrNull,
  p2_partner_user_id: textOrNull,
  score_data: v.fallback(v.nullable(v.object({ p1Points: v.number(), p2Points: v.number() })), null),
})

const leaderboardRow = v.object({
  ...phaseColumns,
  user_id: v.string(),
  rank: v.nullable(v.number()),
  score: v.number(),
  matches_won: v.number(),
  matches_played: v.number(),
})

export type EventBracketRow = v.InferOutput<typeof bracketRow>
export type EventMatchRow = v.InferOutput<typeof matchRow>
export type EventLeaderboardRow = v.InferOutput<typeof leaderboardRow>

export const PHASE_TABLES = {
  tournament_event_brackets: bracketRow,
  tournament_event_matches: matchRow,
  tournament_event_leaderboards: leaderboardRow,
} as const

function read<T>(
  { data, error }: { data: unknown; error: { message: string } | null },
  name: string,
  schema: v.GenericSchema<unknown, T>,
): T {
  // An error with an empty message still names the request, for example "fetchMatches failed".
  if (error) throw new Error(error.message || `${name} failed`)
  return v.parse(schema, data)
}

const rowsOf = (client: SupabaseClient, table: keyof typeof PHASE_TABLES, eventSlug: string, phaseKey: string) =>
  client.from(table).select('*').eq('event_slug', eventSlug).eq('phase_key', phaseKey)

export async function fetchBracket(client: SupabaseClient, eventSlug: string, phaseKey: string) {
  // `maybeSingle` gives null for no row and an error for several, so a phase must not have more
  // than one bracket.
  const result = await rowsOf(client, 'tournament_event_brackets', eventSlug, phaseKey).maybeSingle()
  return read(result, 'fetchBracket', v.nullable(bracketRow))
}

export async function fetchMatches(client: SupabaseClient, eventSlug: string, phaseKey: string) {
  const result = await rowsOf(client, 'tournament_event_matches', eventSlug, phaseKey)
    .order('round_index', { ascending: true })
    .order('match_index', { ascending: true })
  // Missing data counts as an empty list, so callers never have to handle null.
  return read(result, 'fetchMatches', v.nullish(v.array(matchRow), []))
}

export async function fetchLeaderboard(client: SupabaseClient, eventSlug: string, phaseKey: string) {
  // Players with equal scores are sorted by rank.
  const result = await rowsOf(client, 'tournament_event_leaderboards', eventSlug, phaseKey)
    .order('score', { ascending: false })
    .order('rank', { ascending: true })
  return read(result, 'fetchLeaderboard', v.nullish(v.array(leaderboardRow), []))
}
