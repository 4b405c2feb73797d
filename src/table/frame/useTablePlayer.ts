import { ownerId } from '../../accounts/session/playerIdentity'
import { usePlayer } from '../../economy/player/usePlayer'

/**
 * Returns how the local player is shown at the table. `owner` is the account that receives the rewards; null for a
 * guest.
 */
export function useTablePlayer() {
  const { identity, photo, level, coins } = usePlayer()
  return { owner: ownerId(identity), avatarUrl: photo, level, coins }
}
