import { guestDisplayName, isAutomaticGuestName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { resolveDisplayName } from '../../accounts/session/authUser'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import type { StoredSeat } from './privateRoomSession'

/** The player's name at tables: that of the account, or that of the guest on this device. */
export function useOwnName(): string {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  return resolveDisplayName(status === 'authenticated' ? user : null, guestDisplayName(identity))
}

/**
 * Returns a function that checks whether the player has a new name since taking the seat. It returns the new name, or
 * undefined. `isSamePlayer` returns false if somebody else uses the device now.
 */
export function useNewName(isSamePlayer: () => boolean): (seat: StoredSeat) => string | undefined {
  const { kind } = useIdentity()
  const name = useOwnName()
  return ({ displayName, ownName }) => {
    if (kind === 'unknown' || name === ownName || name === displayName) return undefined
    const isRenamed = ownName !== undefined && isSamePlayer()
    const hasSignedIn = kind === 'member' && isAutomaticGuestName(displayName)
    return isRenamed || hasSignedIn ? name : undefined
  }
}
