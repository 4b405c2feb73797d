import * as v from 'valibot'
import { getBackendClient } from '../../shell/backend/backend'
import { followChannel } from '../../shell/backend/liveChannel'
import { setProfileAvatarUrl } from './profileAvatarStore'

const textOrNull = v.fallback(v.nullable(v.string()), null)
const avatarRowChange = v.object({
  auth_user_id: v.string(),
  avatar_url: textOrNull,
  avatar_moderation_status: textOrNull,
})

/** The one channel of the application. */
let followed: { authUserId: string; stop: () => void } | undefined

/** Follows the changes of the player's own photo; without a player it closes the channel. */
export function subscribeProfileAvatarChannel(authUserId: string | null): void {
  if (followed?.authUserId === authUserId) return
  followed?.stop()
  followed = undefined
  if (!authUserId?.trim()) return
  const wish = {
    event: 'UPDATE',
    schema: 'public',
    table: 'profiles',
    filter: `auth_user_id=eq.${authUserId}`,
  } as const
  const own = {
    authUserId,
    stop: followChannel(getBackendClient, `profile-avatars:${authUserId.slice(0, 8)}`, {}, (channel) => {
      channel
        .on('postgres_changes', wish, ({ new: row }) => {
          if (followed === own) takeChange(authUserId, row)
        })
        .subscribe()
    }),
  }
  followed = own
}

/** A photo that is not approved is not shown. */
export function takeChange(authUserId: string, row: unknown) {
  const change = v.safeParse(avatarRowChange, row)
  if (!change.success || change.output.auth_user_id !== authUserId) return
  const { avatar_url, avatar_moderation_status } = change.output
  setProfileAvatarUrl(avatar_moderation_status === 'approved' ? avatar_url : null)
}
