import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { saveAccountName } from '../../accounts/profile/saveAccountName'
import { publicNameOf } from '../../accounts/session/authUser'
import { currentIdentity, ownerId, useDisplayedUser } from '../../accounts/session/playerIdentity'
import { NameRow } from './NameRow'

/** Edits the account's name, or a guest's name on this device. */
export function PlayerNameRow() {
  const user = useDisplayedUser()
  const { identity, setDisplayName } = useGuestIdentity()
  const guestName = guestDisplayName(identity)
  const playerId = user?.id ?? null
  const save = (name: string) => {
    // The row also saves the name when it disappears. The reason can be that somebody else has signed in.
    if (ownerId(currentIdentity()) !== playerId) return { ok: false, reason: 'Somebody else has signed in.' } as const
    return user ? saveAccountName(name) : setDisplayName(name)
  }
  if (!user) return <NameRow key="guest" name={identity.displayName} placeholder={guestName} save={save} />
  return <NameRow key={user.id} name={publicNameOf(user, guestName)} placeholder="Player" save={save} />
}
