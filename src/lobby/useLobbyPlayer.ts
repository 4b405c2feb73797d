import type { FrameColours } from '../accounts/avatar/avatarFrameTiers'
import { ownerId, type WhoPlays } from '../accounts/session/whoPlays'
import { usePlayer } from '../economy/player/usePlayer'
import { useWornLook } from '../economy/progression/useWornLook'

export type LobbyPlayer = {
  readonly who: WhoPlays
  /** User id that determines the colours of an avatar without a photo. */
  readonly frameUserId: string
  readonly displayName: string
  readonly handle: string
  readonly initial: string
  readonly avatarUrl: string | null
  readonly isPhotoVerified: boolean
  readonly frame: FrameColours | null
  /** Coins of the player; `null` until the balance is known. The same applies to level and progress. */
  readonly coins: number | null
  readonly level: number | null
  readonly xpProgress: number | null
}

/** Player data for the lobby's top bar, profile card and dock. */
export function useLobbyPlayer(): LobbyPlayer {
  const player = usePlayer()
  const worn = useWornLook()
  return {
    who: player.who,
    frameUserId: ownerId(player.who) ?? (player.guestId || 'guest'),
    displayName: player.name,
    handle: player.handle,
    initial: player.letter,
    avatarUrl: worn.avatarUrl ?? player.photo,
    isPhotoVerified: !worn.avatarUrl && player.isPhotoVerified,
    frame: worn.frame,
    coins: player.coins,
    level: player.level,
    xpProgress: player.levelProgress,
  }
}
