import { guestDisplayName, loadOrCreateGuestIdentity } from '../guest/guestIdentity'
import { saveAccountName } from '../profile/saveAccountName'
import { accountNameOf } from '../session/authUser'
import { authStore } from '../session/useAuth'

/**
 * Gives a new phone account the guest's name, because phone accounts have no name and others would see "Player". A
 * guest without a chosen name becomes "Player" with the guest's number. Returns a function to call after the sign-in.
 */
export function nameNewAccount(): () => Promise<void> {
  const guest = loadOrCreateGuestIdentity()
  const name = guest.displayName.trim() || guestDisplayName(guest).replace('Guest', 'Player')
  return async () => {
    const { user } = authStore.getSnapshot()
    if (user && !user.email && !accountNameOf(user)) await saveAccountName(name)
  }
}
