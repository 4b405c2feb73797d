import { type AuthUser, accountNameOf } from '../../accounts/session/authUser'

/** Returns the name that friends can search for and see in invitations, or an empty string if the account has none. */
export function friendsInviteHandle(user: AuthUser | null): string {
  const [mailbox = ''] = (user?.email ?? '').split('@')
  const [token = ''] = mailbox.split(/[._\-+]/)
  return accountNameOf(user, ['display_name', 'name', 'full_name']) || token.charAt(0).toUpperCase() + token.slice(1)
}
