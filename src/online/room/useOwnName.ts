import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { publicNameOf } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'

/** The player's name at tables: that of the account, or that of the guest on this device. */
export function useOwnName(): string {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  return publicNameOf(status === 'authenticated' ? user : null, guestDisplayName(identity))
}
