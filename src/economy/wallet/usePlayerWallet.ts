import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { useWallet, type WalletState } from './useWallet'

/** The wallet of whoever is playing. `userId` is null for a guest. */
export function usePlayerWallet(): WalletState & { readonly userId: string | null } {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  const userId = status === 'authenticated' && user ? user.id : null
  const wallet = useWallet({ isSignedIn: userId !== null, authUserId: userId, guestId: identity.guestId })
  return { ...wallet, userId }
}
