import type { AuthUser } from '../../accounts/session/authUser'
import { isFriend } from '../invites/isFriend'
import { sendTableInvite } from '../invites/tableInviteChannel'

type InvitingPlayer = { account: AuthUser | null; displayName: string }
type Table = { code: string; roomId: string }

/**
 * Invites a friend to the player's table. The friend's id is read from the URL and could be anybody's, so the
 * friendship is checked first.
 */
export async function inviteFriend(
  { account, displayName }: InvitingPlayer,
  friendId: string | null,
  { code, roomId }: Table,
) {
  if (!friendId || !account || !(await isFriend(friendId))) return
  const { avatar_url: photo } = account.user_metadata ?? {}
  const from = { fromUserId: account.id, fromDisplayName: displayName }
  const fromAvatarUrl = typeof photo === 'string' ? photo : null
  await sendTableInvite({ toUserId: friendId, ...from, fromAvatarUrl, roomCode: code, roomId })
}
