/*
 * Loads a profile through a database procedure, checks and repairs the row with a valibot schema,
 * and converts it to camel case. Successful results go into a cache shared by all callers in this
 * module, keyed by user id; failures never do, so the next call asks again. Errors are returned as
 * a status with a short text for players.
 */
import * as v from 'valibot'
import { photoColumn } from '../../shell/backend/photoUrls'
import { callProcedure, needsSignIn, type ProcedureClient } from '../../shell/backend/procedure'
import { onSignOut } from '../session/authStore'

/** Profile data that every signed-in player may see. */
export type PublicProfile = {
  readonly authUserId: string
  readonly displayName: string | null
  readonly avatarUrl: string | null
  readonly profileLevel: number
  readonly xpTotal: number
  readonly gamesPlayed: number
  readonly gamesWon: number
  readonly gamesLost: number
  readonly coinsBalance: number
  readonly updatedAt: string
}

export type PublicProfileResult =
  { status: 'ok'; profile: PublicProfile } | { status: 'not-authenticated' } | { status: 'error'; errorMessage: string }

const PUBLIC_PROFILE_CACHE_TTL_MS = 300_000

const cache = new Map<string, { value: PublicProfile; expiresAt: number }>()
// The cache is cleared, because the next player must not see profiles loaded by the previous one.
onSignOut(() => cache.clear())

/** Converts a value from the database, which returns large numbers as text. */
function toFiniteNumber(value: unknown, fallback: number): number {
  // Text such as "1250" becomes 1250. Text that isn't a number gives NaN, which the next line
  // replaces with the fallback, as it does null and infinite values.
  const number = typeof value === 'string' ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : fallback
}

const text = v.fallback(v.nullable(v.string()), null)
/**
 * Unlike `total`, this accepts no numeric text: "5" would become 0.
 */
const count = v.fallback(v.number(), 0)
const total = v.pipe(
  v.unknown(),
  v.transform((value) => toFiniteNumber(value, 0)),
)

/**
 * Nearly every field has a fallback, so an empty row would otherwise pass as a level 1 player with
 * no games. The check rejects it, and the caller gets an error instead.
 */
const answer = v.pipe(
  v.record(v.string(), v.unknown()),
  v.check((row) => Object.keys(row).length > 0),
  v.object({
    auth_user_id: text,
    display_name: text,
    avatar_url: photoColumn,
    profile_level: v.fallback(v.number(), 1),
    xp_total: v.optional(total, 0),
    games_played: count,
    games_won: count,
    games_lost: count,
    coins_balance: v.optional(total, 0),
    updated_at: text,
  }),
)

type Options = {
  targetUserId: string
  /** True to send a request even if the profile is cached. */
  refresh?: boolean
  client?: ProcedureClient
}

/** Loads a player's public profile. Results are cached for five minutes. */
export async function fetchPublicProfile({ targetUserId, refresh, client }: Options): Promise<PublicProfileResult> {
  const failed = (message: string): PublicProfileResult => ({ status: 'error', errorMessage: message })
  if (!targetUserId) return failed('Missing target user id')
  const cached = cache.get(targetUserId)
  // `refresh` skips only this lookup; the new result still replaces the cached one and restarts
  // its lifetime.
  if (!refresh && cached && cached.expiresAt > Date.now()) return { status: 'ok', profile: cached.value }

  const result = await callProcedure('get_public_profile_v1', { p_target_user_id: targetUserId }, answer, { client })
  if (!result.ok) {
    const { reason, error } = result
    // The text is compared as well, because some errors report a missing sign-in only in their
    // message, without a code.
    if (needsSignIn(reason) || error.message.toLowerCase().includes('not authenticated'))
      return { status: 'not-authenticated' }
    // The original message is withheld from players: "division by zero" becomes "Failed to load
    // profile".
    return failed(reason === 'network' ? 'Network error' : 'Failed to load profile')
  }

  const row = result.value
  // A row without an id or a date still gives a complete profile, with the requested id and the
  // current time.
  const profile: PublicProfile = {
    authUserId: row.auth_user_id ?? targetUserId,
    displayName: row.display_name,
    avatarUrl: row.avatar_url,
    profileLevel: row.profile_level,
    xpTotal: row.xp_total,
    gamesPlayed: row.games_played,
    gamesWon: row.games_won,
    gamesLost: row.games_lost,
    coinsBalance: row.coins_balance,
    updatedAt: row.updated_at ?? new Date().toISOString(),
  }
  cache.set(targetUserId, { value: profile, expiresAt: Date.now() + PUBLIC_PROFILE_CACHE_TTL_MS })
  return { status: 'ok', profile }
}
