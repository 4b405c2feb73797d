import { useSearchParams } from 'react-router'
import { PageLoader } from './PageLoader'
import { PageNotBuilt } from './pages/PageNotBuilt'

const loadGamePage = () => import('../table/pages/GamePage').then((m) => m.GamePage)

// On its way before the router draws this place.
if (!placeIn(new URLSearchParams(window.location.search))) loadGamePage().catch(() => {})

/** `/game` is a match on the device, or a place at a table on the game server when the address names its room. */
export function GameRoute() {
  const [query] = useSearchParams()
  const place = placeIn(query)
  return place ? <RoomPlace {...place} /> : <PageLoader load={loadGamePage} />
}

export interface RoomPlaceProps {
  roomId: string
  isSpectator: boolean
}

export function placeIn(query: URLSearchParams): RoomPlaceProps | null {
  const roomId = query.get('room')?.trim()
  return roomId ? { roomId, isSpectator: ['1', 'true'].includes(query.get('spectator') ?? '') } : null
}

/** The page of a table on the game server takes this place, with these properties. */
function RoomPlace(_: RoomPlaceProps) {
  return <PageNotBuilt name="Private table" />
}
