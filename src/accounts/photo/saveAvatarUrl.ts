import type { SupabaseClient } from '@supabase/supabase-js'
import { type RowWriterResult, saveProfileRow } from '../profile/saveProfileRow'

type Options = { client: SupabaseClient; userId: string; displayName?: string | null; now?: () => Date }

/** Saves the photo's URL in the player's profile. */
export const saveAvatarUrl = (url: string, { displayName, ...options }: Options): Promise<RowWriterResult> =>
  saveProfileRow({ avatar_url: url }, { ...options, newName: displayName, otherwise: 'Could not save the photo URL.' })
