/*
 * Passes the URL through `storablePhotoUrl` and hands it to `saveProfileRow` as the `avatar_url`
 * change, with `displayName` as `newName`; the caller gets that function's result unchanged.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import { storablePhotoUrl } from '../../shell/backend/photoUrls'
import { type SaveRowResult, saveProfileRow } from '../profile/saveProfileRow'

type Options = { client: SupabaseClient; userId: string; displayName?: string | null; now?: () => Date }

/** Saves the photo's URL in the player's profile. */
export const saveAvatarUrl = (url: string, { displayName, ...options }: Options): Promise<SaveRowResult> =>
  saveProfileRow(
    { avatar_url: storablePhotoUrl(url) },
    { ...options, newName: displayName, fallbackText: 'Could not save the photo URL.' },
  )
