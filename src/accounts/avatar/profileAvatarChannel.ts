import type { RealtimeChannel, SupabaseClient } from '@supabase/supabase-js'
import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { setProfileAvatarUrl } from './profileAvatarStore'

type Slot = { authUserId: string; client?: SupabaseClient; channel?: RealtimeChannel }

const textOrNull = v.fallback(v.nullable(v.string()), null)
const avatarRowChange = v.object({
  auth_user_id: v.string(),
  avatar_url: textOrNull,
  avatar_moderation_status: textOrNull,
})

/** The one channel of the application; filled as soon as it is wanted, so that overlapping calls open one. */
let slot: Slot | undefined
let closing = Promise.resolve()

/** Follows the changes of the player's own photo; without a player it closes the channel. */
export async function subscribeProfileAvatarChannel(authUserId: string | null): Promise<void> {
  if (slot?.authUserId === authUserId) return
  const old = slot
  const own: Slot | undefined = authUserId?.trim() ? { authUserId } : undefined
  slot = own
  if (old) closing = closing.then(() => close(old))
  await closing
  if (!own || slot !== own) return
  try {
    open(own, getBackendClient())
  } catch {
    if (slot === own && !own.channel) slot = undefined
  }
}

function open(own: Slot, client: SupabaseClient) {
  const { authUserId } = own
  const wish = {
    event: 'UPDATE',
    schema: 'public',
    table: 'profiles',
    filter: `auth_user_id=eq.${authUserId}`,
  } as const
  own.client = client
  own.channel = client
    .channel(`profile-avatars:${authUserId.slice(0, 8)}`)
    .on('postgres_changes', wish, ({ new: row }) => {
      if (slot === own) takeChange(authUserId, row)
    })
  own.channel.subscribe()
}

/** A photo that is not approved is not shown. */
export function takeChange(authUserId: string, row: unknown) {
  const change = v.safeParse(avatarRowChange, row)
  if (!change.success || change.output.auth_user_id !== authUserId) return
  const { avatar_url, avatar_moderation_status } = change.output
  setProfileAvatarUrl(avatar_moderation_status === 'approved' ? avatar_url : null)
}

async function close({ client, channel }: Slot) {
  try {
    if (channel) await client?.removeChannel(channel)
  } catch {
    // an unreachable backend has closed it already
  }
}
