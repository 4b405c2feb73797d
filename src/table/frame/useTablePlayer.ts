import { useProfileAvatar } from '../../accounts/avatar/useProfileAvatar'
import { levelFromXp } from '../../accounts/career/levels'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { avatarUrlFromAuthUser } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { balanceOf } from '../../economy/wallet/balanceOf'
import { useWallet } from '../../economy/wallet/useWallet'
import { areBalancesKnown } from '../../economy/wallet/walletSnapshot'

/** The person at this device, as a table shows them. */
export function useTablePlayer() {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  const authUserId = status === 'authenticated' && user ? user.id : null
  const isSignedIn = authUserId !== null
  const { avatarUrl } = useProfileAvatar(authUserId, avatarUrlFromAuthUser(user))
  const wallet = useWallet({ isSignedIn, authUserId, guestId: identity.guestId })
  const isLevelKnown = wallet.economyEnabled && areBalancesKnown(wallet)
  const level = isLevelKnown ? levelFromXp(wallet.wallet.xp) : null
  return { authUserId, isSignedIn, avatarUrl, level, coins: balanceOf(wallet) }
}
