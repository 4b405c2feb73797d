import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { normalizeName } from '../../engine/wire/displayName'
import { getBackendClient, isRecord } from '../../shell/backend/backend'
import { fetchConfirmedUser } from '../../shell/backend/fetchConfirmedUser'
import { photoColumn } from '../../shell/backend/photoUrls'
import { callProcedure, readRows } from '../../shell/backend/procedure'
import { withTimeout } from '../../shell/backend/withTimeout'
import { normalizeReferralCode } from '../../shell/sharing/appInvites'
import { REFERRAL_PARAMETER } from '../../shell/sharing/referralParameter'
import {
  ALREADY_PENDING_TEXT,
  FRIENDS_UNAVAILABLE_TEXT,
  FriendsError,
  type FriendsErrorCode,
  friendsErrorMessage,
} from './friendsErrors'

// The table `friend_requests` also contains the friendships: a friendship is an accepted friend request.

export const FRIENDS_SEARCH_MIN_CHARS = 2
/** Maximum number of players that a search returns. */
export const FRIENDS_SEARCH_LIMIT = 25
const TIMEOUT_MS = 15_000
/** Maximum number of rows in a response of the backend. Longer lists are loaded in several requests. */
const PAGE_SIZE = 500
/** Maximum number of ids in a request, because the backend limits the length of a URL. */
const MAX_IDS_PER_QUERY = 100

const FRIEND_REQUEST_STATUS = ['pending', 'accepted', 'declined', 'cancelled'] as const
export type FriendRequestStatus = (typeof FRIEND_REQUEST_STATUS)[number]

export type FriendRequest = {
  id: string
  fromUserId: string
  toUserId: string
  status: FriendRequestStatus
  createdAt: string
  updatedAt: string
}
export type FriendEntry = {
  otherUserId: string
  otherDisplayName: string
  otherAvatarUrl: string | null
  friendSince: string
  /** Id of the friend request, which `unfriend` needs. */
  requestId: string
}
export type IncomingFriendRequest = {
  requestId: string
  fromUserId: string
  fromDisplayName: string
  fromAvatarUrl: string | null
  createdAt: string
}
export type OutgoingFriendRequest = {
  requestId: string
  toUserId: string
  toDisplayName: string
  toAvatarUrl: string | null
  createdAt: string
}
export type PlayerSearchResult = { authUserId: string; displayName: string; avatarUrl: string | null }

export type FriendsClient = Pick<SupabaseClient, 'auth' | 'from' | 'rpc'>

const REQUEST_COLUMNS = 'id, from_user_id, to_user_id, status, created_at, updated_at'
const PROFILE_COLUMNS = 'auth_user_id, display_name, avatar_url'

const requestRow = v.object({
  id: v.string(),
  from_user_id: v.string(),
  to_user_id: v.string(),
  status: v.picklist(FRIEND_REQUEST_STATUS),
  created_at: v.string(),
  updated_at: v.string(),
})
const nullableText = v.fallback(v.nullable(v.string()), null)
const profileRow = v.object({ auth_user_id: v.string(), display_name: nullableText, avatar_url: photoColumn })
type RequestRow = v.InferOutput<typeof requestRow>
type ProfileRow = v.InferOutput<typeof profileRow>

const toFriendRequest = (row: RequestRow): FriendRequest => ({
  id: row.id,
  fromUserId: row.from_user_id,
  toUserId: row.to_user_id,
  status: row.status,
  createdAt: row.created_at,
  updatedAt: row.updated_at,
})

/** Runs a query and returns its rows. Throws a `FriendsError` with the given code if the query fails. */
async function readRowsOrThrow<Rows>(
  code: FriendsErrorCode,
  schema: v.GenericSchema<unknown, Rows>,
  request: PromiseLike<{ data: unknown; error: unknown }>,
): Promise<Rows> {
  const result = await readRows(request, schema)
  if (result.ok) return result.value
  throw new FriendsError(code, friendsErrorMessage(result.error, FRIENDS_UNAVAILABLE_TEXT), result.error)
}

type UserRequest = ReturnType<typeof fetchConfirmedUser>
const userRequests = new WeakMap<FriendsClient, UserRequest>()

/** Returns the signed-in user. Lists that are loaded at the same time share one request. */
function fetchSignedInUser(client: FriendsClient): UserRequest {
  const cachedRequest = userRequests.get(client)
  if (cachedRequest) return cachedRequest
  const request = fetchConfirmedUser(client).finally(() => userRequests.delete(client))
  userRequests.set(client, request)
  return request
}

async function requireSignedInUserId(client: FriendsClient, code: FriendsErrorCode): Promise<string> {
  const { user, error } = await withTimeout(TIMEOUT_MS, fetchSignedInUser(client)).catch((cause) => {
    throw new FriendsError(code, FRIENDS_UNAVAILABLE_TEXT, cause)
  })
  // If the backend cannot be reached, the session may still be valid, so the player is not asked to sign in again.
  if (error?.name === 'AuthRetryableFetchError' || (error?.status ?? 0) >= 500)
    throw new FriendsError(code, FRIENDS_UNAVAILABLE_TEXT, error)
  if (error || !user) throw new FriendsError('not_authenticated', 'Sign in to manage friends', error)
  return user.id
}

async function fetchProfilesByIds(client: FriendsClient, ids: string[]): Promise<Map<string, ProfileRow>> {
  const groups = Array.from({ length: Math.ceil(ids.length / MAX_IDS_PER_QUERY) }, (_, group) =>
    ids.slice(group * MAX_IDS_PER_QUERY, (group + 1) * MAX_IDS_PER_QUERY),
  )
  const profileGroups = await Promise.all(
    groups.map((group) => {
      const request = client.from('profiles').select(PROFILE_COLUMNS).in('auth_user_id', group)
      return readRowsOrThrow('profiles_fetch_failed', v.array(profileRow), request)
    }),
  )
  return new Map(profileGroups.flat().map((row) => [row.auth_user_id, row]))
}

const friendRequestsQuery = (client: FriendsClient) => client.from('friend_requests').select(REQUEST_COLUMNS)
type FriendRequestsQuery = ReturnType<typeof friendRequestsQuery>

/** Returns all rows of a query, loaded in blocks of `PAGE_SIZE` rows in the order of their ids. */
async function fetchAllFriendRequests(
  client: FriendsClient,
  code: FriendsErrorCode,
  addFilters: (request: FriendRequestsQuery) => FriendRequestsQuery,
): Promise<RequestRow[]> {
  const rows: RequestRow[] = []
  let lastId = '00000000-0000-0000-0000-000000000000'
  for (;;) {
    const request = addFilters(friendRequestsQuery(client)).gt('id', lastId).order('id').limit(PAGE_SIZE)
    const page = await readRowsOrThrow(code, v.array(requestRow), request)
    rows.push(...page)
    const end = page.at(-1)
    if (!end || page.length < PAGE_SIZE) return rows
    lastId = end.id
  }
}

/** Converts rows to list entries that contain the other player's name and photo. */
async function withProfiles<Entry>(
  client: FriendsClient,
  rows: RequestRow[],
  otherUserIdOf: (row: RequestRow) => string,
  toEntry: (row: RequestRow, other: { id: string; name: string; avatarUrl: string | null }) => Entry,
): Promise<Entry[]> {
  const profiles = await fetchProfilesByIds(client, rows.map(otherUserIdOf))
  return rows.map((row) => {
    const id = otherUserIdOf(row)
    const profile = profiles.get(id)
    return toEntry(row, { id, name: profile?.display_name ?? '(unknown)', avatarUrl: profile?.avatar_url ?? null })
  })
}

const INVITATION_LINK = new RegExp(`[?&]${REFERRAL_PARAMETER}=([^&#\\s]*)`)

/** Calls a procedure that returns other players. */
async function findPlayers(
  client: FriendsClient,
  procedure: 'find_player_by_invite_v1' | 'find_players_by_name_v1',
  args: Record<string, string>,
): Promise<ProfileRow[]> {
  const result = await callProcedure(procedure, args, v.array(profileRow), {
    client: { rpc: (procedure, args) => client.rpc(procedure, args) },
    resultShape: 'whole',
  })
  if (result.ok) return result.value
  throw new FriendsError('search_failed', friendsErrorMessage(result.error, FRIENDS_UNAVAILABLE_TEXT), result.error)
}

/**
 * Returns players whose name contains the text, ignoring case. Players with exactly this name come first. If the text is
 * a player's invitation, or the code in it, that player is found, too.
 */
export async function searchPlayers(
  searchText: string,
  client: FriendsClient = getBackendClient(),
): Promise<PlayerSearchResult[]> {
  const text = normalizeName(searchText)
  if (text.length < FRIENDS_SEARCH_MIN_CHARS) return []
  await requireSignedInUserId(client, 'search_failed')
  const linkCode = INVITATION_LINK.exec(text)?.[1]
  const code = normalizeReferralCode(linkCode ?? text)
  const groups = await Promise.all([
    code ? findPlayers(client, 'find_player_by_invite_v1', { p_code: code }) : [],
    linkCode ? [] : findPlayers(client, 'find_players_by_name_v1', { p_text: text }),
  ])
  const rowsById = new Map(groups.flat().map((row) => [row.auth_user_id, row]))
  const rows = [...rowsById.values()].slice(0, FRIENDS_SEARCH_LIMIT)
  return rows.flatMap(({ auth_user_id: authUserId, display_name: displayName, avatar_url: avatarUrl }) =>
    displayName === null ? [] : [{ authUserId, displayName, avatarUrl }],
  )
}

/** Sends a friend request. If the other player has already sent one, it is accepted instead. */
export async function sendFriendRequest(
  targetUserId: string,
  client: FriendsClient = getBackendClient(),
): Promise<FriendRequest> {
  const myUserId = await requireSignedInUserId(client, 'send_failed')
  if (targetUserId === myUserId) throw new FriendsError('self_friend', 'Cannot send a friend request to yourself')
  const theirRequest = await findRequestFrom(targetUserId, myUserId, client)
  if (theirRequest) return acceptFriendRequest(theirRequest, client)

  const row = { from_user_id: myUserId, to_user_id: targetUserId, status: 'pending' }
  const insertion = client.from('friend_requests').insert(row).select(REQUEST_COLUMNS).single()
  try {
    return toFriendRequest(await readRowsOrThrow('send_failed', requestRow, insertion))
  } catch (failure) {
    if (!(failure instanceof FriendsError && isRecord(failure.cause) && failure.cause.code === '23505')) throw failure
    // The insertion also fails if the other player has sent a request at the same time.
    const simultaneousRequest = await findRequestFrom(targetUserId, myUserId, client)
    if (simultaneousRequest) return acceptFriendRequest(simultaneousRequest, client)
    throw new FriendsError('already_pending', ALREADY_PENDING_TEXT, failure.cause)
  }
}

async function findRequestFrom(userId: string, myUserId: string, client: FriendsClient): Promise<string | undefined> {
  const request = client
    .from('friend_requests')
    .select(REQUEST_COLUMNS)
    .eq('from_user_id', userId)
    .eq('to_user_id', myUserId)
    .eq('status', 'pending')
  const rows = await readRowsOrThrow('send_failed', v.array(requestRow), request)
  return rows.length === 1 ? rows[0]?.id : undefined
}

/**
 * Creates a function that changes the status of a friend request from `from` to `to`. The change fails if another
 * client has already changed the status.
 */
const createStatusChange =
  (from: FriendRequestStatus, to: FriendRequestStatus, code: FriendsErrorCode) =>
  async (requestId: string, client: FriendsClient = getBackendClient()): Promise<FriendRequest> => {
    await requireSignedInUserId(client, code)
    const change = client
      .from('friend_requests')
      .update({ status: to })
      .eq('id', requestId)
      .eq('status', from)
      .select(REQUEST_COLUMNS)
      .single()
    return toFriendRequest(await readRowsOrThrow(code, requestRow, change))
  }

export const acceptFriendRequest = createStatusChange('pending', 'accepted', 'accept_failed')
export const declineFriendRequest = createStatusChange('pending', 'declined', 'decline_failed')
export const cancelFriendRequest = createStatusChange('pending', 'cancelled', 'cancel_failed')
export const unfriend = createStatusChange('accepted', 'cancelled', 'unfriend_failed')

export async function listFriends(client: FriendsClient = getBackendClient()): Promise<FriendEntry[]> {
  const myUserId = await requireSignedInUserId(client, 'list_friends_failed')
  const rows = await fetchAllFriendRequests(client, 'list_friends_failed', (request) =>
    request.eq('status', 'accepted').or(`from_user_id.eq.${myUserId},to_user_id.eq.${myUserId}`),
  )
  const otherUserIdOf = (row: RequestRow) => (row.from_user_id === myUserId ? row.to_user_id : row.from_user_id)
  return withProfiles(client, rows, otherUserIdOf, (row, other) => ({
    otherUserId: other.id,
    otherDisplayName: other.name,
    otherAvatarUrl: other.avatarUrl,
    friendSince: row.updated_at,
    requestId: row.id,
  }))
}

/** Returns the pending requests, newest first. */
async function pendingRows(
  client: FriendsClient,
  code: FriendsErrorCode,
  column: 'from_user_id' | 'to_user_id',
  myUserId: string,
) {
  const rows = await fetchAllFriendRequests(client, code, (request) =>
    request.eq(column, myUserId).eq('status', 'pending'),
  )
  return rows.sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at))
}

export async function listIncomingRequests(
  client: FriendsClient = getBackendClient(),
): Promise<IncomingFriendRequest[]> {
  const myUserId = await requireSignedInUserId(client, 'incoming_failed')
  const rows = await pendingRows(client, 'incoming_failed', 'to_user_id', myUserId)
  return withProfiles(
    client,
    rows,
    (row) => row.from_user_id,
    (row, other) => ({
      requestId: row.id,
      fromUserId: other.id,
      fromDisplayName: other.name,
      fromAvatarUrl: other.avatarUrl,
      createdAt: row.created_at,
    }),
  )
}

export async function listOutgoingRequests(
  client: FriendsClient = getBackendClient(),
): Promise<OutgoingFriendRequest[]> {
  const myUserId = await requireSignedInUserId(client, 'outgoing_failed')
  const rows = await pendingRows(client, 'outgoing_failed', 'from_user_id', myUserId)
  return withProfiles(
    client,
    rows,
    (row) => row.to_user_id,
    (row, other) => ({
      requestId: row.id,
      toUserId: other.id,
      toDisplayName: other.name,
      toAvatarUrl: other.avatarUrl,
      createdAt: row.created_at,
    }),
  )
}
