import { matchPath } from 'react-router'
import { readLastPrivateRoom } from '../../online/room/privateRoomSession'
import { leaveTableFor } from '../../online/table/leaveTable'
import { liveTablePath, waitingRoomPath } from '../../online/waitingRoom/tablePaths'

/** Whether the player sits at the table to which the link invites: friends' messages are also a way back into the app. */
function isAtTableOf(path: string): boolean {
  const { pathname, search } = window.location
  const code = matchPath('/r/:code', new URL(path, window.location.origin).pathname)?.params.code?.toUpperCase()
  const isThere = code !== undefined && [liveTablePath(code), waitingRoomPath(code)].includes(pathname + search)
  return isThere && readLastPrivateRoom(code) !== null
}

/** Leads to the table of an invite link. A running match asks its player first. */
export function goToInvite(path: string, go: (path: string) => void): void {
  if (!isAtTableOf(path) && !leaveTableFor(path)) go(path)
}
