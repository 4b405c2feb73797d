import { useSearchParams } from 'react-router'
import { loadGamePage, loadOnlineGamePage } from './loadPages'
import { PageLoader } from './PageLoader'
import { parseRoomQuery } from './parseRoomQuery'

/** `/game` opens a local match, or a room on the game server if the URL contains its code. */
export function GameRoute() {
  const [query] = useSearchParams()
  return parseRoomQuery(query) ? (
    <PageLoader key="room" load={loadOnlineGamePage} />
  ) : (
    <PageLoader key="device" load={loadGamePage} />
  )
}
