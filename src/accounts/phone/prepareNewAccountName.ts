import { guestDisplayName, loadOrCreateGuestIdentity } from '../guest/guestIdentity'
import { saveAccountName } from '../profile/saveAccountName'
import { accountNameOf } from '../session/authUser'
import { authStore } from '../session/useAuth'

/**
 * Remembers the guest's name before a sign-in by phone. Call the returned function after the sign-in: it gives the name
 * to a new account, which other players would otherwise see as "Player".
 */
export function prepareNewAccountName(): () => Promise<void> {
  const guest = loadOrCreateGuestIdentity()
  const name = guest.displayName.trim() || guestDisplayName(guest).replace('Guest', 'Player')
  return async () => {
    const { user } = authStore.getSnapshot()
    if (user && !user.email && !accountNameOf(user)) await saveAccountName(name)
  }
}
