import { AvatarFrame } from '../accounts/avatar/AvatarFrame'
import type { LobbyPlayer } from './useLobbyPlayer'

type LobbyAvatarProps = {
  player: LobbyPlayer
  size: number
  showVerified?: boolean
  /** What tests call the frame; the photo's name begins the same way. */
  testId: string
}

export function LobbyAvatar({ player, size, showVerified = false, testId }: LobbyAvatarProps) {
  const { avatarUrl } = player
  return (
    <>
      <AvatarFrame
        userId={player.frameUserId}
        displayName={player.displayName}
        avatarUrl={avatarUrl}
        verified={player.isPhotoVerified}
        level={player.level}
        xpProgress={player.xpProgress}
        wornFrame={player.frame}
        size={size}
        showVerified={showVerified}
        testId={`${testId}-frame`}
      />
      {/* The frame draws the photo as a part of itself; this one is for whoever looks for it by name. */}
      {avatarUrl && <img src={avatarUrl} alt="" hidden data-testid={`${testId}-photo`} />}
    </>
  )
}
