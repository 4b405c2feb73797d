import { useState } from 'react'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { useGuestCooldown } from '../cooldown/useGuestCooldown'
import { readLastPrivateRoom } from '../room/privateRoomSession'
import { useOwnName } from '../room/useOwnName'

/** The identity that a player sends to the game server to get a seat. */
export type JoiningPlayer = { displayName: string; accessToken?: string; guestId: string }

/**
 * Returns the name and identity of the player, and whether the player may join private tables. If `comesFromTable` is
 * true, the player keeps the name from the previous match.
 */
export function useJoiningPlayer(comesFromTable = false) {
  const { status, user, session } = useAuth()
  const { kind } = useIdentity()
  const { identity } = useGuestIdentity()
  const { blockedBy, isChecking, checkAgain } = useGuestCooldown()
  const account = status === 'authenticated' ? user : null
  const ownName = useOwnName()
  // The players of the previous match know this player by the name used there.
  const [previousSession] = useState(() => (comesFromTable ? readLastPrivateRoom() : null))
  const displayName = previousSession?.displayName ?? ownName
  const accessToken = account ? session?.access_token : undefined
  const joinIdentity: JoiningPlayer = { displayName, accessToken, guestId: identity.guestId }
  return {
    account,
    displayName,
    joinIdentity,
    ownName: previousSession?.ownName ?? ownName,
    blockedBy,
    checkBlockAgain: checkAgain,
    accountStatus: blockedBy ? 'blocked' : kind === 'unknown' || isChecking ? 'unknown' : 'known',
  } as const
}
