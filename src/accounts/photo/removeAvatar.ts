import type { SupabaseClient } from '@supabase/supabase-js'
import { withTimeout } from '../../shell/backend/withTimeout'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { PROFILE_TIMEOUT_MS } from '../profile/saveProfileRow'
import { HIDE_PROVIDER_PHOTO } from '../session/authUser'
import { AVATAR_BUCKET } from './uploadAvatar'

/**
 * Removes the photo from the player's profile and then deletes the file. Returns the first error. The photo of the
 * sign-in provider is hidden first, because it would otherwise replace the removed photo.
 */
export async function removeAvatar(
  getClient: () => SupabaseClient,
  userId: string,
  storedUrl: string | null,
  hasProviderPhoto = false,
): Promise<{ ok: true } | { ok: false; message: string }> {
  const fallbackText = 'Remove failed.'
  try {
    const client = getClient()
    if (hasProviderPhoto) {
      const hideRequest = client.auth.updateUser({ data: HIDE_PROVIDER_PHOTO })
      const { error } = await withTimeout(PROFILE_TIMEOUT_MS, hideRequest)
      if (error) return { ok: false, message: error.message || fallbackText }
    }
    const updateRequest = client.from('profiles').update({ avatar_url: null }).eq('auth_user_id', userId).select('id')
    const { data, error } = await withTimeout(PROFILE_TIMEOUT_MS, updateRequest)
    if (error) return { ok: false, message: error.message || fallbackText }
    // If access rules forbid the update, there is no error but also no updated row.
    if (data.length === 0) return { ok: false, message: fallbackText }
    void deleteStoredPhoto(client, storedUrl)
    return { ok: true }
  } catch (thrown) {
    return { ok: false, message: thrownMessage(thrown, fallbackText) }
  }
}

/** Deletes the file of a photo that is no longer used. */
export async function deleteStoredPhoto(client: SupabaseClient, url: string | null) {
  const [, path] = new RegExp(`/${AVATAR_BUCKET}/([^?]+)`).exec(url ?? '') ?? []
  try {
    if (path) await client.storage.from(AVATAR_BUCKET).remove([path])
  } catch {
    // A leftover file does no harm.
  }
}
