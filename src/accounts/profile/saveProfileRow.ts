import type { SupabaseClient } from '@supabase/supabase-js'
import { withTimeout } from '../../shell/backend/withTimeout'
import { thrownMessage } from '../../shell/texts/thrownMessage'

/** Timeout for changes of the profile. */
export const PROFILE_TIMEOUT_MS = 15_000

type ProfileChange = { avatar_url?: string; display_name?: string }
export type SaveRowResult = { ok: true } | { ok: false; message: string }
type Options = {
  client: SupabaseClient
  userId: string
  /** The player's name, used if a new profile has to be created. */
  newName?: string | null
  /** Error text for players if there is no better one. */
  fallbackText: string
  now?: () => Date
}

/** Updates the player's public profile, or creates it if there is none. */
export async function saveProfileRow(change: ProfileChange, options: Options): Promise<SaveRowResult> {
  const { client, userId, newName, fallbackText, now = () => new Date() } = options
  const failed = (message: string): SaveRowResult => ({ ok: false, message })
  const profiles = client.from('profiles')
  const update = () => {
    const changeWithDate = { ...change, updated_at: now().toISOString() }
    return withTimeout(PROFILE_TIMEOUT_MS, profiles.update(changeWithDate).eq('auth_user_id', userId).select('id'))
  }
  try {
    const updated = await update()
    if (updated.error) return failed(updated.error.message)
    if (updated.data.length > 0) return { ok: true }

    const row = { auth_user_id: userId, display_name: newName?.trim() || 'Player', ...change }
    const { error } = await withTimeout(PROFILE_TIMEOUT_MS, profiles.insert(row).select('id'))
    if (!error) return { ok: true }
    if (!isDuplicate(error)) return failed(error.message)

    // Another request has created the profile in the meantime.
    const secondUpdate = await update()
    if (secondUpdate.error) return failed(secondUpdate.error.message)
    return secondUpdate.data.length > 0 ? { ok: true } : failed('Profile row not found after race recovery')
  } catch (thrown) {
    return failed(thrownMessage(thrown, fallbackText))
  }
}

const isDuplicate = ({ code, message }: { code: string; message: string }) =>
  code === '23505' || /duplicate key|unique constraint|violates unique/i.test(message)
