import { useState } from 'react'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { useGuestCooldown } from '../cooldown/useGuestCooldown'
import { readLastPrivateRoom } from '../room/privateRoomSession'
import { useOwnName } from '../room/useOwnName'

/** The identity that a player sends to the game server to get a seat. */
export type JoiningPlayer = { displayName: string; accessToken?: string; guestId: string }

/** Returns the player's account and usual name, and the identity under this or another name. */
export function useJoinIdentity(chosenName?: string) {
  const { status, user, session } = useAuth()
  const { kind } = useIdentity()
  const { identity } = useGuestIdentity()
  const ownName = useOwnName()
  const isSignedIn = status === 'authenticated'
  const joinIdentity: JoiningPlayer = {
    displayName: chosenName ?? ownName,
    accessToken: isSignedIn && user ? session?.access_token : undefined,
    guestId: identity.guestId,
  }
  return {
    account: isSignedIn ? user : null,
    joinIdentity,
    ownName,
    accountStatus: kind === 'unknown' ? 'unknown' : 'known',
  } as const
}

/**
 * Returns the name and identity of the player, and whether the player may join private tables. If `comesFromTable` is
 * true, the player keeps the name from the previous match.
 */
export function useJoiningPlayer(comesFromTable = false) {
  const { blockedBy, isChecking, checkAgain } = useGuestCooldown()
  // The players of the previous match know this player by the name used there.
  const [previousSession] = useState(() => (comesFromTable ? readLastPrivateRoom() : null))
  const player = useJoinIdentity(previousSession?.displayName)
  return {
    ...player,
    displayName: player.joinIdentity.displayName,
    ownName: previousSession?.ownName ?? player.ownName,
    blockedBy,
    checkBlockAgain: checkAgain,
    accountStatus: blockedBy ? 'blocked' : isChecking ? 'unknown' : player.accountStatus,
  } as const
}
