import { ownerId } from '../../accounts/session/whoPlays'
import { usePlayer } from '../../economy/player/usePlayer'

/** The person at this device, as a table shows them. `owner`: the account that a match is played for; null for a guest. */
export function useTablePlayer() {
  const { who, photo, level, coins } = usePlayer()
  return { owner: ownerId(who), avatarUrl: photo, level, coins }
}
