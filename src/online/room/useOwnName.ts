import { guestDisplayName, isNumberedGuest } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { resolveDisplayName } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import type { HeldSeat } from './privateRoomSession'

/** The name under which the player sits down at a table: the account's, or the guest's on this device. */
export function useOwnName(): string {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  return resolveDisplayName(status === 'authenticated' ? user : null, guestDisplayName(identity))
}

/**
 * Answers what a table is to call its player from now on, when that has changed. `isSamePlayer`: nobody else plays on the
 * device by now.
 */
export function useNewName(isSamePlayer: () => boolean): (seat: HeldSeat) => string | undefined {
  const { kind } = useWhoPlays()
  const name = useOwnName()
  return ({ displayName, ownName }) => {
    if (kind === 'unknown' || name === ownName || name === displayName) return undefined
    const isRenamed = ownName !== undefined && isSamePlayer()
    const hasSignedIn = kind === 'member' && isNumberedGuest(displayName)
    return isRenamed || hasSignedIn ? name : undefined
  }
}
