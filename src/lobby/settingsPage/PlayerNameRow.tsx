import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { saveAccountName } from '../../accounts/profile/saveAccountName'
import { publicNameOf } from '../../accounts/session/authUser'
import { useDisplayedUser } from '../../accounts/session/playerIdentity'
import { NameRow } from './NameRow'

/** Edits the account's name, or a guest's name on this device. */
export function PlayerNameRow() {
  const user = useDisplayedUser()
  const { identity, setDisplayName } = useGuestIdentity()
  const guestName = guestDisplayName(identity)
  if (!user) return <NameRow key="guest" name={identity.displayName} placeholder={guestName} save={setDisplayName} />
  return <NameRow key={user.id} name={publicNameOf(user, guestName)} placeholder="Player" save={saveAccountName} />
}
