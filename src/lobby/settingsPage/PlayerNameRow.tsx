import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { saveAccountName } from '../../accounts/profile/saveAccountName'
import { resolveDisplayName } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { NameRow } from './NameRow'

/** The name of whoever plays: the account's, or the guest's on this device. */
export function PlayerNameRow() {
  const { status, user } = useAuth()
  const { identity, setDisplayName } = useGuestIdentity()
  const guestName = guestDisplayName(identity)
  if (status !== 'authenticated' || !user)
    return <NameRow key="guest" name={identity.displayName} placeholder={guestName} save={setDisplayName} />
  return (
    <NameRow key={user.id} name={resolveDisplayName(user, guestName)} placeholder="Player" save={saveAccountName} />
  )
}
