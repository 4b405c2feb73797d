import { useSearchParams } from 'react-router'
import { loadGamePage, loadRoomPlace } from './loadPages'
import { PageLoader } from './PageLoader'
import { placeIn } from './placeIn'

/** `/game` is a match on the device, or a place at a table on the game server when the address names its room. */
export function GameRoute() {
  const [query] = useSearchParams()
  return placeIn(query) ? (
    <PageLoader key="room" load={loadRoomPlace} />
  ) : (
    <PageLoader key="device" load={loadGamePage} />
  )
}
