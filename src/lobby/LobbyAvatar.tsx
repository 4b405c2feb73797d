import { AvatarFrame } from '../accounts/avatar/AvatarFrame'
import type { LobbyPlayer } from './useLobbyPlayer'

type LobbyAvatarProps = {
  player: LobbyPlayer
  size: number
  showVerified?: boolean
  /** Beginning of the test ids of the frame and the photo. */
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
        equippedFrame={player.frame}
        size={size}
        showVerified={showVerified}
        testId={`${testId}-frame`}
      />
      {/* The frame renders the photo as a part of its SVG. Tests find the photo by this hidden image. */}
      {avatarUrl && <img src={avatarUrl} alt="" hidden data-testid={`${testId}-photo`} />}
    </>
  )
}
