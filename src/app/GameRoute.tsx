import { useSearchParams } from 'react-router'
import { loadGamePage, loadRoomPlace } from './loadPages'
import { PageLoader } from './PageLoader'
import { placeIn } from './placeIn'

/** `/game` opens a local match, or a room on the game server if the URL contains its code. */
export function GameRoute() {
  const [query] = useSearchParams()
  return placeIn(query) ? (
    <PageLoader key="room" load={loadRoomPlace} />
  ) : (
    <PageLoader key="device" load={loadGamePage} />
  )
}
