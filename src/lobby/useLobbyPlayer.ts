import type { FrameColours } from '../accounts/avatar/avatarFrameTiers'
import { ownerId, type WhoPlays } from '../accounts/session/whoPlays'
import { usePlayer } from '../economy/player/usePlayer'
import { useWornLook } from '../economy/progression/useWornLook'

export type LobbyPlayer = {
  readonly who: WhoPlays
  /** Whose colours an avatar without a photo takes. */
  readonly frameUserId: string
  readonly displayName: string
  readonly handle: string
  readonly initial: string
  readonly avatarUrl: string | null
  readonly isPhotoVerified: boolean
  readonly frame: FrameColours | null
  /** Null while nobody has told, as are level and progress. */
  readonly coins: number | null
  readonly level: number | null
  readonly xpProgress: number | null
}

/** Who is in the lobby, as the bar, the card and the dock show them. */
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
