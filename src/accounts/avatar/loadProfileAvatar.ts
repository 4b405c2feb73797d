import type { SupabaseClient } from '@supabase/supabase-js'
import { getBackendClient } from '../../shell/backend/backend'
import { resolvePhotoUrl } from '../../shell/backend/photoUrls'
import { withTimeout } from '../../shell/backend/withTimeout'
import { syncAccountName } from '../profile/syncAccountName'
import { authStore } from '../session/authStore'
import { avatarUrlFromAuthUser } from '../session/authUser'
import { profileAvatarStore, resetProfileAvatar, setProfileAvatarUrl } from './profileAvatarStore'

const TIMEOUT_MS = 15_000

type Options = {
  /** URL of the photo to show if the player has not uploaded one. */
  fallbackUrl?: string | null
  client?: SupabaseClient
}

/** Loads the player's photo into the shared store, once per player. Uses the fallback after an error. */
export async function loadProfileAvatar(authUserId: string | null, { fallbackUrl, client }: Options = {}) {
  if (!authUserId?.trim()) return resetProfileAvatar()
  const fallback = fallbackUrl || null
  const previous = profileAvatarStore.read()
  if (previous.status === 'ready' && previous.authUserId === authUserId) {
    if (fallback && !previous.avatarUrl) setProfileAvatarUrl(fallback)
    return
  }
  profileAvatarStore.write({ ...previous, authUserId, status: 'loading' })
  const loadedUrl = await readAvatarUrl(authUserId, client)
  const avatarUrl = loadedUrl || fallback
  const avatar = profileAvatarStore.read()
  // Another player may have signed in while the request was running.
  if (avatar.authUserId !== authUserId) return
  // A call without a fallback URL must not remove the fallback URL of another call.
  const currentUrl = avatar.status === 'ready' ? avatar.avatarUrl : null
  profileAvatarStore.write({
    authUserId,
    status: 'ready',
    avatarUrl: avatarUrl ?? currentUrl,
    ...(loadedUrl === undefined && { hasNoResponse: true }),
  })
}

/** Loads the photo again after a network error. If several avatars call this, only one request is sent. */
export async function retryAvatar() {
  const { hasNoResponse, ...avatar } = profileAvatarStore.read()
  if (!hasNoResponse || !avatar.authUserId) return
  profileAvatarStore.write(avatar)
  await reloadProfileAvatar(avatar.authUserId)
}

/**
 * Loads the photo of a changed profile. The realtime event does not contain the URL of a photo that is not approved yet.
 * After an error the current photo stays.
 */
export async function reloadProfileAvatar(authUserId: string, client?: SupabaseClient) {
  reloadCount += 1
  const reloadNumber = reloadCount
  const avatarUrl = await readAvatarUrl(authUserId, client)
  const avatar = profileAvatarStore.read()
  if (reloadNumber !== reloadCount || avatar.authUserId !== authUserId) return
  if (avatarUrl === undefined) return profileAvatarStore.write({ ...avatar, hasNoResponse: true })
  setProfileAvatarUrl(avatarUrl || avatarUrlFromAuthUser(authStore.getSnapshot().user))
}
let reloadCount = 0

/**
 * Returns null if the player has no photo, and undefined after an error. Unlike the table of all profiles, the procedure
 * also returns a photo that is not approved yet.
 */
async function readAvatarUrl(authUserId: string, client?: SupabaseClient): Promise<string | null | undefined> {
  try {
    const { data, error } = await withTimeout(TIMEOUT_MS, (client ?? getBackendClient()).rpc('get_my_profile_v1'))
    if (error) return undefined
    syncAccountName(authUserId, data?.display_name)
    return typeof data?.avatar_url === 'string' ? resolvePhotoUrl(data.avatar_url) : null
  } catch {
    return undefined
  }
}
