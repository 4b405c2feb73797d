import type { SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { photoColumn } from '../../shell/backend/photoUrls'
import { readRows } from '../../shell/backend/procedure'

const text = v.nullable(v.string())
const profileRows = v.array(v.object({ display_name: text, avatar_url: photoColumn }))

type SenderProfile = { name: string | null; photo: string | null }

/**
 * Loads a player's public name and photo from the backend. The names inside invite messages are written by the sender
 * and cannot be trusted.
 */
export async function fetchSenderProfile(
  userId: string,
  client: Pick<SupabaseClient, 'from'> = getBackendClient(),
): Promise<SenderProfile> {
  const query = client.from('profiles').select('display_name, avatar_url').eq('auth_user_id', userId).limit(1)
  const result = await readRows(query, profileRows)
  const [profile] = result.ok ? result.value : []
  return { name: profile?.display_name ?? null, photo: profile?.avatar_url ?? null }
}
