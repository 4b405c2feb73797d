import { isAutomaticGuestName } from '../../accounts/guest/guestIdentity'
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import type { StoredSeat } from './privateRoomSession'

/** The player on this page: whether the session is known, and the usual name. */
export type NamedPlayer = { readonly kind: PlayerIdentity['kind']; readonly name: string }

/**
 * Returns the player's name if it has changed since the seat was taken. `isSamePlayer` is false if somebody else uses the
 * device now.
 */
export function newNameFor(
  { displayName, ownName }: StoredSeat,
  { kind, name }: NamedPlayer,
  isSamePlayer: boolean,
): string | undefined {
  if (kind === 'unknown' || name === ownName || name === displayName) return undefined
  const isRenamed = ownName !== undefined && isSamePlayer
  const hasSignedIn = kind === 'member' && isAutomaticGuestName(displayName)
  return isRenamed || hasSignedIn ? name : undefined
}
