/*
 * Reads clubs and members from the backend and calls its procedures to create, join and leave a
 * club. Tables are read through read, procedures are called through callClubsProcedure, and both
 * check the reply against a schema before its snake_case columns become the camelCase types used
 * by the pages. Failed requests are thrown as ClubsServiceError, whose code clubsErrorMessage
 * turns into a text. Each exported function takes the client as its last parameter, so that tests
 * can act as different players.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { normalizeName } from '../../engine/wire/displayName'
import { getBackendClient } from '../../shell/backend/backend'
import { photoColumn } from '../../shell/backend/photoUrls'
import { callProcedure, readRows } from '../../shell/backend/procedure'
import { connectionCode } from '../../shell/backend/serviceError'
import { ClubsServiceError } from './clubsError'

// The backend enforces all rules of clubs, and reports a violation with a code from `CLUB_ERROR_CODES`.

const MAX_CLUBS = 100

export type ClubJoinPolicy = 'open' | 'invite_only'

/**
 * A club as the pages use it. The times stay text as sent by the backend, and a missing motto is
 * an empty string.
 */
export type Club = {
  id: string
  slug: string
  name: string
  motto: string
  emblemSeed: string
  languageCode: string
  joinPolicy: ClubJoinPolicy
  memberCount: number
  maxMembers: number
  ownerAuthUserId: string
  createdAt: string
  updatedAt: string
}
export type MyClub = Club & { myRole: string }
/**
 * A membership joined with the member's profile. id identifies the membership, authUserId the
 * player.
 */
export type ClubMember = {
  id: string
  clubId: string
  authUserId: string
  role: string
  joinedAt: string
  displayName: string
  avatarUrl: string | null
}
export type ClubsListQuery = { limit?: number; search?: string; languageCode?: string }
export type CreateClubInput = {
  name: string
  motto?: string
  emblemSeed?: string
  languageCode?: string
  joinPolicy?: ClubJoinPolicy
}

/**
 * The part of the Supabase client that is needed here, which keeps substitutes in tests small.
 */
export type ClubsClient = Pick<SupabaseClient, 'from' | 'rpc'>

/**
 * Shared by rows of the clubs table and the reply of get_my_club_v1, which adds my_role. A join
 * policy other than these two does not fit the schema, so a new one has to be added here and to
 * ClubJoinPolicy.
 */
const clubColumns = {
  id: v.string(),
  slug: v.string(),
  name: v.string(),
  motto: v.nullish(v.string()),
  emblem_seed: v.string(),
  language_code: v.string(),
  join_policy: v.picklist(['open', 'invite_only']),
  member_count: v.number(),
  max_members: v.number(),
  owner_auth_user_id: v.string(),
  created_at: v.string(),
  updated_at: v.string(),
}
const clubRow = v.object(clubColumns)
const memberRow = v.object({
  id: v.string(),
  club_id: v.string(),
  auth_user_id: v.string(),
  role: v.string(),
  joined_at: v.string(),
})
const profileRow = v.object({
  auth_user_id: v.string(),
  display_name: v.nullish(v.string()),
  avatar_url: photoColumn,
})

const toClub = (row: v.InferOutput<typeof clubRow>): Club => ({
  id: row.id,
  slug: row.slug,
  name: row.name,
  motto: row.motto ?? '',
  emblemSeed: row.emblem_seed,
  languageCode: row.language_code,
  joinPolicy: row.join_policy,
  memberCount: row.member_count,
  maxMembers: row.max_members,
  ownerAuthUserId: row.owner_auth_user_id,
  createdAt: row.created_at,
  updatedAt: row.updated_at,
})

/**
 * The original error is passed along as the last argument. Values that are not objects with a
 * message give an empty message.
 */
const toServiceError = (error: unknown) =>
  new ClubsServiceError(
    connectionCode(error),
    error instanceof Object && 'message' in error ? String(error.message) : '',
    error,
  )

async function read<Rows>(
  schema: v.GenericSchema<unknown, Rows>,
  request: PromiseLike<{ data: unknown; error: unknown }>,
): Promise<Rows> {
  const result = await readRows(request, schema)
  if (!result.ok) throw toServiceError(result.error)
  return result.value
}

/** Calls a backend procedure and returns its result. */
async function callClubsProcedure<Extra extends v.ObjectEntries>(
  client: ClubsClient,
  name: string,
  args: Record<string, unknown>,
  extra: Extra,
) {
  // A reply without ok counts as a refusal, because the default is false.
  const replySchema = v.object({ ok: v.optional(v.boolean(), false), error: v.nullish(v.string()), ...extra })
  // The schema is optional, so a procedure may return nothing, and callers must write result?.ok.
  // rpc is called as a method of the client, since it depends on this.
  const result = await callProcedure(name, args, v.optional(replySchema), {
    client: { rpc: (procedure, rawValue) => client.rpc(procedure, rawValue) },
  })
  // Only failed calls and unfitting replies are thrown here. A refusal by the backend arrives as a
  // normal value with ok false, and each caller has to test for it.
  if (!result.ok) throw toServiceError(result.error)
  return result.value
}

/**
 * The backend's code serves as both code and message. Without one, the code is unknown and the
 * fallback names the failed procedure.
 */
const errorText = (error: string | null | undefined, fallback: string) =>
  new ClubsServiceError(error || 'unknown', error || fallback)

/** Returns a quoted search pattern that matches all values in which the text occurs. */
function containing(text: string): string {
  // The backend treats `*` as a wildcard that cannot be escaped. The query contains `_` instead, which matches any
  // character, and the result is filtered afterwards.
  const pattern = text.replace(/[\\%_]/g, '\\$&').replaceAll('*', '_')
  // Quotes and backslashes are escaped a second time, for the quoted filter value. The search
  // "100% tr" first becomes 100\% tr and then "%100\\% tr%" with its quotes.
  return `"%${pattern.replace(/["\\]/g, '\\$&')}%"`
}

/** Returns the clubs, sorted by number of members. Of clubs with equally many members, the newest comes first. */
export async function listClubs(
  { limit = 40, search = '', languageCode }: ClubsListQuery = {},
  client: ClubsClient = getBackendClient(),
): Promise<Club[]> {
  // Calls on the request only build the query. It is sent when read waits for it, so filters can
  // be added until then.
  let request = client.from('clubs').select('*')
  const name = normalizeName(search)
  // Empty if the search consists of wildcards only, and then all clubs are listed. For "100% tr"
  // both "100 tr" and "100% tr" are searched, for "plain" the set keeps a single text.
  const text = name.replace(/[%_]/g, '')
  // The unchanged text is searched, too, because names of clubs can contain `%` and `_`.
  const searchTexts = text ? [...new Set([text, name])] : []
  // join puts commas between the conditions, as the or filter expects. One match in name or slug
  // is enough.
  if (text)
    request = request.or(
      [...searchTexts.map((part) => `name.ilike.${containing(part)}`), `slug.ilike.${containing(text)}`].join(),
    )
  if (languageCode) request = request.eq('language_code', languageCode)
  // The limit becomes a whole number from 1 to 100: 0 gives 1, 2.7 gives 2 and 500 gives 100.
  const rows = await read(
    v.array(clubRow),
    request
      .order('member_count', { ascending: false })
      .order('created_at', { ascending: false })
      .limit(Math.min(MAX_CLUBS, Math.max(1, Math.floor(limit)))),
  )
  const containsText = (field: string) => searchTexts.some((part) => field.toLowerCase().includes(part.toLowerCase()))
  // Needed only for a search with an asterisk. "star*f" is sent as star_f, which also matches
  // "Star Fish"; the comparison with the real text keeps just "Star*Fish".
  return rows.filter(({ name, slug }) => !text.includes('*') || containsText(name) || containsText(slug)).map(toClub)
}

export async function getClub(idOrSlug: string, client: ClubsClient = getBackendClient()): Promise<Club | null> {
  // An id has 32 hexadecimal digits and 4 hyphens, 36 characters in all. Everything else, such as
  // "nowhere", is looked up as a slug.
  const column = /^[0-9a-f-]{36}$/i.test(idOrSlug) ? 'id' : 'slug'
  // Reading a list of at most one row makes an unknown club an empty list, and so null instead of
  // an error.
  const [row] = await read(v.array(clubRow), client.from('clubs').select('*').eq(column, idOrSlug).limit(1))
  return row ? toClub(row) : null
}

/** Returns the members in the order in which they joined. */
export async function listClubMembers(clubId: string, client: ClubsClient = getBackendClient()): Promise<ClubMember[]> {
  const request = client
    .from('club_memberships')
    .select('id, club_id, auth_user_id, role, joined_at')
    .eq('club_id', clubId)
    .order('joined_at', { ascending: true })
  const rows = await read(v.array(memberRow), request)
  // Without members there are no profiles to ask for, which saves the second request.
  if (rows.length === 0) return []
  const ids = rows.map((row) => row.auth_user_id)
  const profileRequest = client
    .from('profiles')
    .select('auth_user_id, display_name, avatar_url')
    .in('auth_user_id', ids)
  // Signed-out visitors may not read profiles, so they get the list without names.
  const profiles = await read(v.array(profileRow), profileRequest).catch(() => [])
  // Profiles may arrive in another order or be missing, so they are looked up by player while the
  // rows keep the order of joining. Whoever has no profile or no name here is called "Player" and
  // has no picture. That also applies to the whole list if the profile request fails for any
  // reason.
  const profileOf = new Map(profiles.map((profile) => [profile.auth_user_id, profile]))
  return rows.map((row) => ({
    id: row.id,
    clubId: row.club_id,
    authUserId: row.auth_user_id,
    role: row.role,
    joinedAt: row.joined_at,
    displayName: profileOf.get(row.auth_user_id)?.display_name ?? 'Player',
    avatarUrl: profileOf.get(row.auth_user_id)?.avatar_url ?? null,
  }))
}

/** Returns the signed-in player's club, or `null` for signed-out visitors. */
export async function getMyClub(client: ClubsClient = getBackendClient()): Promise<MyClub | null> {
  const club = v.nullish(v.object({ ...clubColumns, my_role: v.string() }))
  const result = await callClubsProcedure(client, 'get_my_club_v1', {}, { club })
  // A refusal and a reply without a club both give null. Only a failed call or an unfitting reply
  // is thrown, so null does not hide a lost connection.
  return result?.ok && result.club ? { ...toClub(result.club), myRole: result.club.my_role } : null
}

/**
 * Returns only id and slug; the other fields of the new club have to be read separately. The
 * defaults apply to omitted fields, not to empty ones.
 */
export async function createClub(
  { name, motto = '', emblemSeed = 'emerald-brass', languageCode = 'en', joinPolicy = 'open' }: CreateClubInput,
  client: ClubsClient = getBackendClient(),
): Promise<{ id: string; slug: string }> {
  const args = {
    p_name: name,
    p_motto: motto,
    p_emblem_seed: emblemSeed,
    p_language_code: languageCode,
    p_join_policy: joinPolicy,
  }
  const text = v.nullish(v.string())
  const result = await callClubsProcedure(client, 'create_club_v1', args, { club_id: text, slug: text })
  // Success without an id or slug is treated as a failure, because the caller could not open the
  // new club.
  if (!result?.ok || !result.club_id || !result.slug) throw errorText(result?.error, 'create_club_failed')
  return { id: result.club_id, slug: result.slug }
}

/**
 * Resolves without a value, so a club read earlier keeps its old memberCount until it is read
 * again.
 */
export async function joinClub(clubId: string, client: ClubsClient = getBackendClient()): Promise<void> {
  const result = await callClubsProcedure(client, 'join_club_v1', { p_club_id: clubId }, {})
  if (!result?.ok) throw errorText(result?.error, 'join_club_failed')
}

/**
 * The club is named explicitly, so a request for a club other than the player's own is refused
 * with not_in_a_club and does not end the current membership.
 */
export async function leaveClub(clubId: string, client: ClubsClient = getBackendClient()): Promise<void> {
  const result = await callClubsProcedure(client, 'leave_club_v1', { p_club_id: clubId }, {})
  if (!result?.ok) throw errorText(result?.error, 'leave_club_failed')
}
