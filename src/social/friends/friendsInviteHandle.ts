import type { AuthUser } from '../../accounts/session/authUser'

/** The name under which friends are invited to the game; empty when the account tells none. */
export function friendsInviteHandle(user: AuthUser | null): string {
  const { display_name } = user?.user_metadata ?? {}
  const ownName = typeof display_name === 'string' ? display_name.trim() : ''
  const [mailbox = ''] = (user?.email ?? '').split('@')
  const [token = ''] = mailbox.split(/[._\-+]/)
  return ownName || token.charAt(0).toUpperCase() + token.slice(1)
}
