import type { SupabaseClient } from '@supabase/supabase-js'
import { answerWithin } from '../../shell/backend/answerWithin'
import { getBackendClient } from '../../shell/backend/backend'
import { avatarUrlFromAuthUser } from '../session/authUser'
import { authStore } from '../session/useAuth'
import { profileAvatarStore, resetProfileAvatar, setProfileAvatarUrl } from './profileAvatarStore'

const PATIENCE_MS = 15_000

type Options = {
  /** Shown when the player has no photo of their own. */
  fallbackUrl?: string | null
  client?: SupabaseClient
}

/** Reads the player's photo into the shared state, once a player. Whatever goes wrong leaves the fallback. */
export async function loadProfileAvatar(authUserId: string | null, { fallbackUrl, client }: Options = {}) {
  if (!authUserId?.trim()) return resetProfileAvatar()
  const fallback = fallbackUrl || null
  const before = profileAvatarStore.read()
  if (before.status === 'ready' && before.authUserId === authUserId) {
    if (fallback && !before.avatarUrl) setProfileAvatarUrl(fallback)
    return
  }
  profileAvatarStore.replace({ ...before, authUserId, status: 'loading' })
  const told = await readAvatarUrl(authUserId, client)
  const avatarUrl = told || fallback
  const avatar = profileAvatarStore.read()
  // The player may have signed out, or somebody else in, while the answer was on its way.
  if (avatar.authUserId !== authUserId) return
  // A frame that knows no fallback must not take away the one that its page has set meanwhile.
  const known = avatar.status === 'ready' ? avatar.avatarUrl : null
  profileAvatarStore.replace({
    authUserId,
    status: 'ready',
    avatarUrl: avatarUrl ?? known,
    ...(told === undefined && { isUnanswered: true }),
  })
}

/** Asks for a photo that a lost line has kept away; several avatars on a page ask as one. */
export async function askForAvatarAgain() {
  const { isUnanswered, ...avatar } = profileAvatarStore.read()
  if (!isUnanswered || !avatar.authUserId) return
  profileAvatarStore.replace(avatar)
  await reloadProfileAvatar(avatar.authUserId)
}

/**
 * Reads the photo of a profile that has changed. The news of a change cannot say it: it leaves out what players may not
 * read, such as how a review ended. Without an answer the photo stays.
 */
export async function reloadProfileAvatar(authUserId: string, client?: SupabaseClient) {
  reloads += 1
  const reload = reloads
  const avatarUrl = await readAvatarUrl(authUserId, client)
  const avatar = profileAvatarStore.read()
  if (reload !== reloads || avatar.authUserId !== authUserId) return
  if (avatarUrl === undefined) return profileAvatarStore.replace({ ...avatar, isUnanswered: true })
  setProfileAvatarUrl(avatarUrl || avatarUrlFromAuthUser(authStore.getSnapshot().user))
}
let reloads = 0

/** Null: the profile has none. Undefined: nobody knows. */
async function readAvatarUrl(authUserId: string, client?: SupabaseClient): Promise<string | null | undefined> {
  try {
    const profiles = (client ?? getBackendClient()).from('profiles')
    const reading = profiles.select('avatar_url').eq('auth_user_id', authUserId).maybeSingle()
    const { data, error } = await answerWithin(PATIENCE_MS, reading)
    if (error) return undefined
    return typeof data?.avatar_url === 'string' ? data.avatar_url : null
  } catch {
    return undefined
  }
}
