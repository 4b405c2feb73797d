import { matchPath } from 'react-router'
import { readLastPrivateRoom } from '../../online/room/privateRoomSession'
import { liveTablePath, waitingRoomPath } from '../../online/waitingRoom/tablePaths'
import { confirmBeforeLeaving } from '../../shell/history/leaveGuard'

/**
 * Returns true if the player is already at the table of an invite link. Players also open their invite link again to
 * return to the app.
 */
function isAtTableOf(path: string): boolean {
  const { pathname, search } = window.location
  const code = matchPath('/r/:code', new URL(path, window.location.origin).pathname)?.params.code?.toUpperCase()
  const isAlreadyAtTable =
    code !== undefined && [liveTablePath(code), waitingRoomPath(code)].includes(pathname + search)
  return isAlreadyAtTable && readLastPrivateRoom(code) !== null
}

/** Opens the table of an invite link. Leaving a running match needs a confirmation. */
export function openInvite(path: string, navigate: (path: string) => void): void {
  if (!isAtTableOf(path) && !confirmBeforeLeaving(path)) navigate(path)
}
