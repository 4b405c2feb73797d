import type { FrameColours } from '../accounts/avatar/avatarFrameTiers'
import { useProfileAvatar } from '../accounts/avatar/useProfileAvatar'
import { levelProgress } from '../accounts/career/levels'
import { guestDisplayName } from '../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../accounts/guest/useGuestIdentity'
import { accountHandle } from '../accounts/profile/accountHandle'
import { firstLetter } from '../accounts/profile/firstLetter'
import { avatarUrlFromAuthUser, resolveDisplayName } from '../accounts/session/authUser'
import { useAuth } from '../accounts/session/useAuth'
import { useWornLook } from '../economy/progression/useWornLook'
import type { WalletState } from '../economy/wallet/useWallet'
import { areBalancesKnown } from '../economy/wallet/walletSnapshot'

export type LobbyPlayer = {
  /** Null for a guest. */
  readonly userId: string | null
  /** Whose colours an avatar without a photo takes. */
  readonly frameUserId: string
  readonly displayName: string
  readonly handle: string
  readonly initial: string
  readonly avatarUrl: string | null
  readonly isPhotoVerified: boolean
  readonly frame: FrameColours | null
  /** Null while nobody has told. */
  readonly level: number | null
  readonly xpProgress: number | null
}

/** Who is in the lobby, as the bar, the card and the dock show them. */
export function useLobbyPlayer(wallet: WalletState): LobbyPlayer {
  const auth = useAuth()
  const user = auth.status === 'authenticated' ? auth.user : null
  const userId = user?.id ?? null
  const { identity } = useGuestIdentity()
  const photo = useProfileAvatar(userId, avatarUrlFromAuthUser(user))
  const worn = useWornLook()
  const displayName = resolveDisplayName(user, guestDisplayName(identity))
  const progress = areBalancesKnown(wallet) ? levelProgress(wallet.wallet.xp) : null
  return {
    userId,
    frameUserId: userId ?? (identity.guestId || 'guest'),
    displayName,
    handle: accountHandle(user?.email),
    initial: firstLetter(displayName),
    avatarUrl: worn.avatarUrl ?? (user ? photo.avatarUrl : null),
    isPhotoVerified: !worn.avatarUrl && photo.status === 'ready' && Boolean(photo.avatarUrl),
    frame: worn.frame,
    level: progress?.level ?? null,
    xpProgress: progress?.progress01 ?? null,
  }
}
