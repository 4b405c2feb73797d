import { useState } from 'react'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { useGuestCooldown } from '../cooldown/useGuestCooldown'
import { readLastPrivateRoom } from '../room/privateRoomSession'
import { useOwnName } from '../room/useOwnName'

/** Who asks for a seat, as the game server is told. */
export type Visitor = { displayName: string; accessToken?: string; guestId: string }

/** Who wants to play with friends, by which name, and whether they may. `comesFromTable`: from one match to the next. */
export function useVisitor(comesFromTable = false) {
  const { status, user, session } = useAuth()
  const who = useWhoPlays()
  const { identity } = useGuestIdentity()
  const { blockedBy, isChecking } = useGuestCooldown()
  const account = status === 'authenticated' ? user : null
  const ownName = useOwnName()
  // Friends of the table before know the player by the name used there.
  const [before] = useState(() => (comesFromTable ? readLastPrivateRoom() : null))
  const displayName = before?.displayName ?? ownName
  const accessToken = account ? session?.access_token : undefined
  const visitor: Visitor = { displayName, accessToken, guestId: identity.guestId }
  return {
    account,
    displayName,
    visitor,
    ownName: before?.ownName ?? ownName,
    blockedBy,
    isKnown: who.kind !== 'unknown' && !isChecking && !blockedBy,
  }
}
