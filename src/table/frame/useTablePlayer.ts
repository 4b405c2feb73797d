import { usePlayer } from '../../economy/player/usePlayer'

/** The person at this device, as a table shows them. */
export function useTablePlayer() {
  const { userId, photo, level, coins } = usePlayer()
  return { authUserId: userId, isSignedIn: userId !== null, avatarUrl: photo, level, coins }
}
