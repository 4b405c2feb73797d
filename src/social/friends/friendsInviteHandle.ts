import { type AuthUser, publicNameOf } from '../../accounts/session/authUser'

/** Returns the name that friends can search for and see in invitations, or an empty string without an account. */
export const friendsInviteHandle = (user: AuthUser | null): string => (user ? publicNameOf(user) : '')
