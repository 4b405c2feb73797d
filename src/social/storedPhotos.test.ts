/*
 * Checks that eight ways of reading a player's photo replace the address stored with it by the
 * configured address of the backend. A real Supabase client runs with a fake `fetch`, so the
 * queries and conversions of each feature are used without a server. Most functions return the
 * photo, but `loadProfileAvatar` puts it in a store, which is read afterwards.
 */
import { createClient } from '@supabase/supabase-js'
import { afterEach, expect, test, vi } from 'vitest'
import { loadProfileAvatar } from '../accounts/avatar/loadProfileAvatar'
import { profileAvatarStore } from '../accounts/avatar/profileAvatarStore'
import { fetchPublicProfile } from '../accounts/profile/fetchPublicProfile'
import { fetchSenderProfile } from '../online/invites/senderProfile'
import { listClubMembers } from './clubs/clubsService'
import { listFriends, listIncomingRequests, searchPlayers } from './friends/friendsService'
import { getRankedLeaderboard } from './ranked/rankedService'

// Stubbed variables would otherwise remain set for later tests.
afterEach(() => vi.unstubAllEnvs())

const PATH = '/storage/v1/object/public/avatars/ann/a.jpg'
const today = new Date().toISOString()
/**
 * The stored address has another host and an additional `/backend` prefix. Only the part in `PATH`
 * may remain in the result.
 */
const ann = { auth_user_id: 'ann', display_name: 'Ann', avatar_url: `http://localhost:3040/backend${PATH}` }
const request = {
  id: '1',
  from_user_id: 'ann',
  to_user_id: 'me',
  status: 'pending',
  created_at: today,
  updated_at: today,
}
/**
 * The leaderboard schema requires all of these numbers; without one of them, the request would
 * fail before the photo is checked.
 */
const standing = { user_id: 'ann', rating: 1, rating_peak: 1, games_played: 1, games_won: 1, rank: 1 }
/**
 * Responses are found by path alone, without the query, so requests to the same table get the same
 * rows. `Response.json` throws for a path that is not listed.
 */
const RESPONSES: Record<string, unknown> = {
  '/auth/v1/user': { id: 'me' },
  '/rest/v1/profiles': [ann],
  '/rest/v1/friend_requests': [request],
  '/rest/v1/club_memberships': [{ id: '1', club_id: '1', auth_user_id: 'ann', role: 'member', joined_at: today }],
  '/rest/v1/rpc/find_players_by_name_v1': [ann],
  '/rest/v1/rpc/get_ranked_leaderboard_v1': [{ ...ann, ...standing }],
  '/rest/v1/rpc/get_public_profile_v1': ann,
  '/rest/v1/rpc/get_my_profile_v1': ann,
}

test('every page loads a photo from the present address of the backend, not from the one where it was uploaded', async () => {
  vi.stubEnv('VITE_LOCAL_BACKEND', '')
  vi.stubEnv('VITE_BACKEND_URL', 'https://cards.test')
  vi.stubEnv('VITE_BACKEND_ANON_KEY', 'key')
  // Supabase reads `expires_at` in seconds, so a value in milliseconds is far in the future and
  // the client does not try to refresh the session.
  const session = { access_token: 'a.b.c', refresh_token: 'r', expires_at: Date.now(), user: { id: 'me' } }
  const storage = { getItem: () => JSON.stringify(session), setItem() {}, removeItem() {} }
  const fetch = async (url: RequestInfo | URL) => Response.json(RESPONSES[new URL(String(url)).pathname])
  const client = createClient('https://cards.test', 'key', { global: { fetch }, auth: { storage } })

  await loadProfileAvatar('ann', { client })
  const profile = await fetchPublicProfile({ targetUserId: 'ann', client })
  // Each pattern takes the first row of a list. An empty list gives `undefined`, which fails the
  // comparison below.
  const [[friend], [sender], [found], [member], [ranked]] = await Promise.all([
    listFriends(client),
    listIncomingRequests(client),
    searchPlayers('Ann', client),
    listClubMembers('1', client),
    getRankedLeaderboard(1, client),
  ])
  const photos = {
    own: profileAvatarStore.read().avatarUrl,
    profile: profile.status === 'ok' && profile.profile.avatarUrl,
    friend: friend?.otherAvatarUrl,
    request: sender?.fromAvatarUrl,
    search: found?.avatarUrl,
    club: member?.avatarUrl,
    ranking: ranked?.avatarUrl,
    invite: (await fetchSenderProfile('ann', client)).photo,
  }
  // The place is passed as the message, so a failure names the feature concerned.
  for (const [place, photo] of Object.entries(photos)) expect(photo, place).toBe(`https://cards.test${PATH}`)
})
