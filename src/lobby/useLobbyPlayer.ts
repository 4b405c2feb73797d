import type { FrameColours } from '../accounts/avatar/avatarFrameTiers'
import { ownerId, type PlayerIdentity } from '../accounts/session/playerIdentity'
import { usePlayer } from '../economy/player/usePlayer'
import { useEquippedCosmetics } from '../economy/progression/useEquippedCosmetics'

export type LobbyPlayer = {
  readonly identity: PlayerIdentity
  /** User id that determines the colours of an avatar without a photo. */
  readonly frameUserId: string
  readonly displayName: string
  readonly handle: string
  readonly initial: string
  readonly avatarUrl: string | null
  readonly isPhotoVerified: boolean
  readonly frame: FrameColours | null
  /** `coins`, `level` and `xpProgress` are null until they have been loaded. */
  readonly coins: number | null
  readonly level: number | null
  readonly xpProgress: number | null
}

/** Player data for the lobby's top bar, profile card and dock. */
export function useLobbyPlayer(): LobbyPlayer {
  const player = usePlayer()
  const cosmetics = useEquippedCosmetics()
  return {
    identity: player.identity,
    frameUserId: ownerId(player.identity) ?? (player.guestId || 'guest'),
    displayName: player.name,
    handle: player.handle,
    initial: player.initial,
    avatarUrl: cosmetics.avatarUrl ?? player.photo,
    isPhotoVerified: !cosmetics.avatarUrl && player.isPhotoVerified,
    frame: cosmetics.frame,
    coins: player.coins,
    level: player.level,
    xpProgress: player.levelProgress,
  }
}
