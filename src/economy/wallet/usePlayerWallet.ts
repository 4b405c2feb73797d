import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { useWallet, type WalletState } from './useWallet'

export type PlayerWallet = WalletState & {
  /** Null for a guest. */
  readonly userId: string | null
  /** False while the device still looks for a session. */
  readonly isPlayerKnown: boolean
}

/** The wallet of whoever is playing. */
export function usePlayerWallet(): PlayerWallet {
  const { status, user } = useAuth()
  const { identity } = useGuestIdentity()
  const userId = status === 'authenticated' && user ? user.id : null
  const wallet = useWallet({ isSignedIn: userId !== null, authUserId: userId, guestId: identity.guestId })
  return { ...wallet, userId, isPlayerKnown: status !== 'loading' }
}
