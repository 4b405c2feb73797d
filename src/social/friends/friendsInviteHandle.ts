import { type AuthUser, ownName } from '../../accounts/session/authUser'

/** The name under which friends are invited to the game, and find the player; empty when the account tells none. */
export function friendsInviteHandle(user: AuthUser | null): string {
  const [mailbox = ''] = (user?.email ?? '').split('@')
  const [token = ''] = mailbox.split(/[._\-+]/)
  return ownName(user, ['display_name', 'name', 'full_name']) || token.charAt(0).toUpperCase() + token.slice(1)
}
