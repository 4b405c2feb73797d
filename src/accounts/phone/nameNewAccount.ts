import { guestDisplayName, loadOrCreateGuestIdentity } from '../guest/guestIdentity'
import { saveAccountName } from '../profile/saveAccountName'
import { ownName } from '../session/authUser'
import { authStore } from '../session/useAuth'

/**
 * An account made by phone knows no name: the player's own pages would go on with the guest's, others would read
 * "Player". So the guest's name goes over, or one with the same number. Answers what has to happen after the sign-in.
 */
export function nameNewAccount(): () => Promise<void> {
  const guest = loadOrCreateGuestIdentity()
  const name = guest.displayName.trim() || guestDisplayName(guest).replace('Guest', 'Player')
  return async () => {
    const { user } = authStore.getSnapshot()
    if (user && !user.email && !ownName(user)) await saveAccountName(name)
  }
}
