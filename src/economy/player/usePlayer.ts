import { useProfileAvatar } from '../../accounts/avatar/useProfileAvatar'
import { levelProgress } from '../../accounts/career/levels'
import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { accountHandle } from '../../accounts/profile/accountHandle'
import { firstLetter } from '../../accounts/profile/firstLetter'
import { avatarUrlFromAuthUser, publicNameOf } from '../../accounts/session/authUser'
import { ownerId, type PlayerIdentity, useDisplayedUser } from '../../accounts/session/playerIdentity'
import { type PlayerWallet, usePlayerWallet } from '../wallet/usePlayerWallet'

export type Player = {
  readonly identity: PlayerIdentity
  readonly guestId: string
  readonly name: string
  /** Name with an "@", such as "@mira". */
  readonly handle: string
  /** Initial for an avatar without a photo. */
  readonly initial: string
  readonly photo: string | null
  /** True if the photo has passed moderation. Photos from a sign-in provider have not. */
  readonly isPhotoVerified: boolean
  /** `null` until the balance is known. */
  readonly coins: number | null
  /** `null` until the player's XP are known. */
  readonly level: number | null
  readonly levelProgress: number | null
  readonly wallet: PlayerWallet
}

/** Returns the current player, signed in or guest, with the data that pages display. */
export function usePlayer(): Player {
  const wallet = usePlayerWallet()
  const { identity: playerIdentity } = wallet
  const user = useDisplayedUser()
  const { identity } = useGuestIdentity()
  const photo = useProfileAvatar(ownerId(playerIdentity), avatarUrlFromAuthUser(user))
  const name = publicNameOf(user, guestDisplayName(identity))
  const progress = wallet.xp === null ? null : levelProgress(wallet.xp)
  return {
    identity: playerIdentity,
    guestId: identity.guestId,
    name,
    handle: accountHandle(user?.email),
    initial: firstLetter(name),
    photo: user ? photo.avatarUrl : null,
    isPhotoVerified: photo.status === 'ready' && Boolean(photo.avatarUrl),
    coins: wallet.balance,
    level: progress?.level ?? null,
    levelProgress: progress?.progress01 ?? null,
    wallet,
  }
}
