import { useState } from 'react'
import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { resolveDisplayName } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { useGuestCooldown } from '../cooldown/useGuestCooldown'
import { readLastPrivateRoom } from '../room/privateRoomSession'

/** Who wants to play with friends, by which name, and whether they may. `comesFromTable`: from one match to the next. */
export function useVisitor(comesFromTable = false) {
  const { status, user, session } = useAuth()
  const who = useWhoPlays()
  const { identity } = useGuestIdentity()
  const { blockedBy, isChecking } = useGuestCooldown()
  const account = status === 'authenticated' ? user : null
  // Friends of the table before know a guest by the name used there.
  const [nameBefore] = useState(() => (comesFromTable ? readLastPrivateRoom()?.displayName : undefined))
  return {
    account,
    displayName: nameBefore ?? resolveDisplayName(account, guestDisplayName(identity)),
    accessToken: account ? session?.access_token : undefined,
    blockedBy,
    isKnown: who.kind !== 'unknown' && !isChecking && !blockedBy,
  }
}
