import type { AuthUser } from '../../accounts/session/authUser'
import { needsSignIn } from '../../shell/backend/procedure'
import { withTimeout } from '../../shell/backend/withTimeout'
import { createStore } from '../../shell/hooks/store'
import { readFriendship } from './readFriendship'
import { sendTableInvite } from './tableInviteChannel'

/** The time after which the host no longer waits for a reply of the backend. In a full network, one takes five seconds. */
const TIMEOUT_MS = 6000

type InvitingPlayer = { account: AuthUser | null; displayName: string }
type Table = { code: string; roomId: string }

export type InviteFailure =
  | 'signed-out'
  | 'not-friends'
  | 'rate-limited'
  /** The backend did not say whether the player is a friend, so no invite was sent. */
  | 'not-sent'
  /** The reply was lost, so the friend may have received the invite. */
  | 'unconfirmed'
  | 'refused'

type FailedInvite = { roomId: string; failure: InviteFailure; tryAgain: () => Promise<void> }

/** The invite that has failed. Usually, the waiting room is open by then, and shows it there. */
export const failedInvite = createStore<FailedInvite | null>(null)

/** Invites a friend to the player's table. If this fails, the waiting room of the table shows why. */
export async function inviteFriend(player: InvitingPlayer, friendId: string | null, table: Table): Promise<void> {
  if (!friendId) return
  const failure = await sendInvite(player, friendId, table)
  const tryAgain = () => inviteFriend(player, friendId, table)
  failedInvite.write(failure && { roomId: table.roomId, failure, tryAgain })
}

async function sendInvite(
  { account, displayName: fromDisplayName }: InvitingPlayer,
  toUserId: string,
  { code: roomCode, roomId }: Table,
): Promise<InviteFailure | null> {
  if (!account) return 'signed-out'
  // The friend's id is read from the URL and could be anybody's.
  const friendship = await withTimeout(TIMEOUT_MS, readFriendship(toUserId)).catch(() => null)
  if (!friendship?.ok) return friendship && needsSignIn(friendship.reason) ? 'signed-out' : 'not-sent'
  if (!friendship.value) return 'not-friends'
  const { avatar_url: photo } = account.user_metadata ?? {}
  const fromAvatarUrl = typeof photo === 'string' ? photo : null
  const from = { fromUserId: account.id, fromDisplayName, fromAvatarUrl }
  const invite = { toUserId, ...from, roomCode, roomId }
  const result = await withTimeout(TIMEOUT_MS, sendTableInvite(invite)).catch(() => null)
  if (!result) return 'unconfirmed'
  if (result.ok) return null
  if (result.reason === 'rate_limited') return 'rate-limited'
  if (result.cause === 'network') return 'unconfirmed'
  return result.cause && needsSignIn(result.cause) ? 'signed-out' : 'refused'
}
